import { QuietButton } from "../kit/QuietButton";

type Props = { onPress: () => void; label?: string; disabled?: boolean };

/** The cancel button at the end of a sheet. */
export const SheetCancel = ({ label = "Cancel", ...props }: Props) => <QuietButton label={label} {...props} />;
