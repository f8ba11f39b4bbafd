const WINDOW = "popup,width=500,height=700";
const LOOK_MS = 500;

/** A plain page of `public/`, which hands its own address over. */
export const returnAddress = () => `${location.origin}/signed-in.html`;
export const canReturn = () => true;

/** The page may have cut its tie with this window, so its answer comes by a channel. */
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
    // Closed without an answer, which may still be on its way at the first look.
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
