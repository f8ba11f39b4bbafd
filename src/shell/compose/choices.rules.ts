import { type ActingBooth, shopLabel } from "@/shops/acting.rules";

export type ComposeChoice = { tag: string; title: string; sub: string; route: string };

const AS_MEMBER: ComposeChoice[] = [
  { tag: "PO", title: "General Update", sub: "What are you working on?", route: "/composer?dest=Feed" },
  { tag: "BJ", title: "Build Update", sub: "Log a mod on your build", route: "/composer?dest=Build" },
  { tag: "FM", title: "Forum Post", sub: "Any topic or any car — no car needed", route: "/composer?dest=Forum" },
  { tag: "PT", title: "List A Part", sub: "Sell from your garage", route: "/sell" },
  { tag: "MT", title: "Host A Meet", sub: "Pick a lot, set a time", route: "/host-meet" },
];

/** While acting as a shop, only a shop's post is offered. */
export function composeChoices(booth: ActingBooth | null): ComposeChoice[] {
  if (!booth) return AS_MEMBER;
  const sub = "Specials, new work, hours — to the feed and your shop page";
  return [{ tag: "SP", title: `Post As ${shopLabel(booth)}`, sub, route: "/composer" }];
}
