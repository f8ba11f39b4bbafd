type Props = {
  open: boolean;
  onClose: () => void;
  club: { id: string; name: string; image: string | null; dues: boolean };
  onInvited: () => void;
};

// Stand-in: the sheet in which a club's leaders pick people to invite.
export function ClubInviteSheet(_props: Props) {
  return null;
}
