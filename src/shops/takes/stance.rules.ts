// The scale on which members rate a shop, from −10 (avoid) to +10 (recommend), and the limits of a take.
import { clamp } from "@/lib/numbers";
import { numeric } from "@/lib/read";
import { counted } from "@/lib/text";
import { mixColor } from "@/ui/mixColor.rules";
import { utcDay } from "@/ui/time/days.rules";

export const STANCE_MIN = -10;
export const STANCE_MAX = 10;
export const STANCES = Array.from({ length: STANCE_MAX - STANCE_MIN + 1 }, (_, step) => STANCE_MIN + step);
export const STANCE_SCALE_LABELS = ["Avoid", "Meh", "Solid", "Recommend"];

export const TAKE_TEXT_MIN = 10;
export const TAKE_TEXT_MAX = 2000;
export const TAKE_PHOTOS_MAX = 10;
export const RESPONSE_TEXT_MAX = 1000;

const whole = (value: unknown) => Math.round(numeric(value) ?? 0) || 0;

export const clampStance = (value: unknown) => clamp(whole(value), STANCE_MIN, STANCE_MAX);

export function stanceBand(value: unknown) {
  const stance = clampStance(value);
  if (stance === 0) return "zero";
  return stance < 0 ? "neg" : "pos";
}

export function stanceLabel(value: unknown) {
  const stance = clampStance(value);
  if (stance === 0) return "Neutral";
  if (stance < 0) return stance <= -6 ? "Avoid" : "Meh";
  return stance <= 5 ? "Solid" : "Recommend";
}

/** "+7", "0", and "−4" with a true minus sign. */
export function signed(value: unknown) {
  const amount = whole(value);
  if (amount === 0) return "0";
  return amount > 0 ? `+${amount}` : `−${-amount}`;
}

export function stanceColor(value: unknown, { red, green, neutral }: Record<"red" | "green" | "neutral", string>) {
  const stance = clampStance(value);
  return stance === 0 ? neutral : mixColor(neutral, stance < 0 ? red : green, Math.abs(stance) / STANCE_MAX);
}

/** "+12 rep · 3 members" */
export function formatRep(rep: { score?: unknown; members?: unknown } | null | undefined) {
  const members = whole(rep?.members);
  return members > 0 ? `${signed(rep?.score)} rep · ${counted(members, "member")}` : "No takes yet";
}

/** "was −3 in Mar 2024" */
export function trajectoryLabel(previous: { stance?: unknown; at?: unknown } | null | undefined) {
  if (!previous || numeric(previous.stance) === null) return null;
  const on = utcDay(previous.at);
  return `was ${signed(clampStance(previous.stance))}${on ? ` in ${on.month} ${on.year}` : ""}`;
}

export function takeProblem({ stance, text }: { stance?: unknown; text: string }) {
  const { length } = text.trim();
  if (!Number.isFinite(stance)) return "Pick where you stand — anywhere from Avoid to Recommend.";
  if (length < TAKE_TEXT_MIN) return `Say a little more — at least ${TAKE_TEXT_MIN} characters.`;
  return length > TAKE_TEXT_MAX ? `That is over the ${TAKE_TEXT_MAX} character limit.` : null;
}
