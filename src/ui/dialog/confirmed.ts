import { ask, type DialogButton } from "@/platform/dialog";

/** A button for an action that can't be undone. */
export const destructive = (title: string): DialogButton => ({ title, kind: "destructive" });

/** Asks for confirmation, and resolves to whether it was given. */
export async function confirmed(title: string, text: string, yes: DialogButton, no = "Cancel") {
  const answer = await ask(title, text, [{ title: no, kind: "cancel" }, yes]);
  return answer === (typeof yes === "string" ? yes : yes.title);
}
