type Props = { userId?: string | null; self?: boolean };

/** How many meets a member went to. Nothing until the meets service counts them. */
export const MeetsAttendedLine = (_props: Props) => null;
