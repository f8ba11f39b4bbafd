export function AccountStandingNotices() {
  return null;
}
