import { QuietButton } from "../kit/QuietButton";

type Props = { onPress: () => void; label?: string; disabled?: boolean };

/** The last thing in a sheet. */
export const SheetCancel = ({ label = "Cancel", ...props }: Props) => <QuietButton label={label} {...props} />;
