import { later } from "@/ui/later";

const load = () => import("./laterScreens");

type Name = keyof Awaited<ReturnType<typeof load>>["laterScreens"];

/** For a route whose screen nobody sees first. */
export const laterScreen = (name: Name) => later(async () => (await load()).laterScreens[name]());
