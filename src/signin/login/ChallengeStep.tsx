import { FormError } from "@/ui/kit/FormError";
import { Input } from "@/ui/kit/Input";
import { PrimaryButton } from "@/ui/kit/PrimaryButton";
import { CODE_ENTRY } from "../parts/codeEntry";
import { codeDigits } from "../parts/entries.rules";
import { BrandMark, Heading } from "../parts/Heading";
import { LineLink } from "../parts/LineLink";
import { LAST_ENTRY } from "../parts/lastEntry";
import { SignInPage } from "../parts/SignInPage";
import { challengeCopy } from "./login.rules";
import type { Login } from "./useLogin";

/** The step that the identity service requires after the password, such as a code. */
export function ChallengeStep({ step, login }: { step: string; login: Login }) {
  const { title, sub, placeholder, secure } = challengeCopy(step);
  const entry = secure
    ? { secureTextEntry: true, autoComplete: "new-password" as const, placeholder }
    : { ...CODE_ENTRY, placeholder };
  return (
    <SignInPage>
      <BrandMark />
      <Heading title={title} sub={sub} />
      <Input
        {...entry}
        label={title}
        value={login.answer}
        onChangeText={(typed) => login.typeAnswer(secure ? typed : codeDigits(typed))}
        autoFocus
        {...LAST_ENTRY}
        onSubmitEditing={login.submitAnswer}
      />
      <FormError centred>{login.problem}</FormError>
      <PrimaryButton
        label="VERIFY & SIGN IN"
        onPress={login.submitAnswer}
        disabled={!login.canAnswer}
        busy={login.busy}
      />
      <LineLink action="Back to sign in" onPress={login.leaveChallenge} />
    </SignInPage>
  );
}
