import { html } from "hono/html";
import { pictureUrl } from "../../pictures";
import { ROLES } from "../../world/people";
import type { World } from "../../world/world";

const STYLE = `
  :root { color-scheme: dark; font: 16px/1.4 system-ui, sans-serif; }
  body { margin: 0 auto; max-width: 26rem; padding: 1.5rem 1rem 3rem; background: #0c0c0a; color: #f4f1ea; }
  h1 { font-size: 1.4rem; margin: 0 0 0.25rem; }
  h2 { font-size: 1rem; margin: 2rem 0 0.5rem; }
  p, small { color: #a8a397; margin: 0; }
  button, input { font: inherit; color: inherit; border-radius: 12px; border: 1px solid #2c2b27; background: #171613; }
  button { display: flex; align-items: center; gap: 0.75rem; width: 100%; min-height: 56px; margin-top: 0.5rem;
    padding: 0.5rem 0.75rem; text-align: left; cursor: pointer; }
  button:hover, button:focus-visible { border-color: #f26a1b; }
  input { box-sizing: border-box; width: 100%; min-height: 48px; margin-top: 0.5rem; padding: 0 0.75rem; }
  img, i { width: 40px; height: 40px; border-radius: 50%; flex: none; background: #2c2b27; }
  span { display: block; }
`;

/** Stands in for Google's or Apple's page: one picks the account to return with. */
export function hostedPage(world: World, asked: Record<string, string>, provider: "Google" | "SignInWithApple") {
  const hidden = Object.entries(asked).map(
    ([name, value]) => html`<input type="hidden" name="${name}" value="${value}" />`,
  );
  const roles: Record<string, string> = ROLES;
  const members = world.members.toSorted((a, b) => Number(b.username in roles) - Number(a.username in roles));
  const label = provider === "Google" ? "Google" : "Apple";
  return html`<!doctype html>
    <html lang="en">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width" />
        <title>Continue with ${label}</title>
        <style>${STYLE}</style>
      </head>
      <body>
        <h1>Continue with ${label}</h1>
        <p>This page stands in for ${label}’s own. Who are you today?</p>
        <form>
          ${hidden}
          <h2>Someone new</h2>
          <input name="name" placeholder="Name" aria-label="Name" autocomplete="off" />
          <input name="email" type="email" placeholder="E-mail" aria-label="E-mail" autocomplete="off" />
          <button name="choice" value="new">Continue</button>
        </form>
        <form>
          ${hidden}
          <button name="choice" value="cancel">Cancel</button>
          <h2>A demo member</h2>
          ${members.map(({ id, name, username, avatar }) => {
            const face = pictureUrl(avatar, "http://local/")?.replace("http://local", "");
            return html`<button name="choice" value="${id}">
              ${face ? html`<img src="${face}" alt="" loading="lazy" />` : html`<i></i>`}
              <span>${name}<small style="display:block">@${username}${roles[username] ? ` · ${roles[username]}` : ""}</small></span>
            </button>`;
          })}
        </form>
      </body>
    </html>`;
}
