import { keepDigits } from "@/lib/money";

export const CODE_LENGTH = 6;

/** The digits of a typed or pasted code. */
export const codeDigits = (typed: string) => keepDigits(typed).slice(0, CODE_LENGTH);

export const isEmail = (value: string) => /^\S+@\S+\.\S+$/.test(value.trim());
export const MIN_PASSWORD = 8;
