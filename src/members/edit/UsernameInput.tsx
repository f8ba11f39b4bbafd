import type { ComponentProps } from "react";
import { Input } from "@/ui/kit/Input";
import { USERNAME_MAX } from "../usernames.rules";

export const UsernameInput = (props: Omit<ComponentProps<typeof Input>, "label">) => (
  <Input label="Username" icon="at" autoCapitalize="none" autoCorrect={false} maxLength={USERNAME_MAX} {...props} />
);
