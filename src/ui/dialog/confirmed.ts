import { ask, type DialogButton } from "@/platform/dialog";

/** For what can't be undone. */
export const destructive = (title: string): DialogButton => ({ title, kind: "destructive" });

/** Asks whether to go through with something. */
export async function confirmed(title: string, text: string, yes: DialogButton, no = "Cancel") {
  const answer = await ask(title, text, [{ title: no, kind: "cancel" }, yes]);
  return answer === (typeof yes === "string" ? yes : yes.title);
}
