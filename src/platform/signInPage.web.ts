const WINDOW = "popup,width=500,height=700";
const LOOK_MS = 500;

/** A static page in `public/`, which sends its own address back to the app. */
export const returnAddress = () => `${location.origin}/signed-in.html`;
export const canReturn = () => true;

/** The sign-in page may cut the connection to its opener, so the result comes through a BroadcastChannel. */
export async function openSignInPage(url: string, _ephemeral: boolean) {
  const page = window.open(url, "_blank", WINDOW);
  if (!page) throw new Error("the browser blocked its window");
  const channel = new BroadcastChannel("zv.signIn");
  let look: ReturnType<typeof setInterval> | undefined;
  const returned = await new Promise<string | null>((resolve) => {
    channel.onmessage = ({ data }) => {
      if (typeof data !== "string") return;
      channel.postMessage({ taken: true });
      resolve(data);
    };
    // The window was closed. Its result may still be on the way, so it counts as cancelled only at the next check.
    let closed = false;
    look = setInterval(() => {
      if (closed) resolve(null);
      closed = page.closed && document.hasFocus();
    }, LOOK_MS);
  });
  clearInterval(look);
  channel.close();
  return returned;
}
