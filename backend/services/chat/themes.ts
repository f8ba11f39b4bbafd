import { Hono } from "hono";
import { cleanTheme } from "@/chat/theme/theme.rules";
import { readJson, refuse } from "../../answers";
import type { Member, World } from "../../world/world";

/** Chat themes. All are open to every member, so the saved theme is always the active one. */
export function themes(world: World) {
  function show(member: Member) {
    const theme = cleanTheme(world.chatThemes.find(({ id }) => id === member.id));
    return { success: true, theme, active: theme };
  }

  return new Hono<{ Variables: { member: Member } }>()
    .get("/", (c) => c.json(show(c.var.member)))
    .put("/", async (c) => {
      const { member } = c.var;
      const body = await readJson(c);
      const theme = cleanTheme(body);
      if (theme.wallpaper !== body.wallpaper || theme.bubble !== body.bubble) {
        return refuse(c, 400, "INVALID_THEME", "There is no such wallpaper or bubble colour.");
      }
      world.chatThemes = [...world.chatThemes.filter(({ id }) => id !== member.id), { id: member.id, ...theme }];
      return c.json(show(member));
    });
}
