import { Redirect } from "expo-router";
import { Fragment } from "react";
import { signOut } from "@/identity/auth";
import { useAuth } from "@/identity/useAuth";
import { parseMemberTypeSetting } from "@/levels/memberTypes.rules";
import { PUSH_DELIVERY_ENABLED } from "@/notifications/notificationPrefs.rules";
import { confirmLeave } from "@/ui/dialog/confirmLeave";
import { PrimaryButton } from "@/ui/kit/PrimaryButton";
import { Page } from "@/ui/Page";
import { PageSpinner } from "@/ui/state/PageSpinner";
import { AppearanceSection, type ThemeSwitch, useThemeSwitch } from "./AppearanceSection";
import { DangerZone } from "./DangerZone";
import { AccountSection, HelpSection } from "./LinkSections";
import { MapSection } from "./MapSection";
import { MeetAlertsSection } from "./MeetAlertsSection";
import { ClubChatsSection, NotificationsSection, StaffAlertsSection } from "./NotificationSections";
import { PrivacySection } from "./PrivacySection";
import { ShowMeAsSection } from "./ShowMeAsSection";
import { usePermissions } from "./usePermissions";
import { useSettings } from "./useSettings";

async function leave() {
  if (await confirmLeave("signout")) signOut().catch(() => {});
}

export function SettingsScreen() {
  const { ready, signedIn } = useAuth();
  const theme = useThemeSwitch();
  return (
    <>
      <Page title="Settings" scroll>
        {signedIn ? <Sections theme={theme} /> : <PageSpinner />}
        {/* Redirects only while this screen has the focus: a sign-out on a screen above it mustn't replace that one. */}
        {ready && !signedIn ? <Redirect href="/login" /> : null}
      </Page>
      {theme.cover}
    </>
  );
}

function Sections({ theme }: { theme: ThemeSwitch }) {
  const { data, reload, change } = useSettings();
  const permissions = usePermissions();
  if (!data) return <PageSpinner />;

  const { me, settings, staffAlerts } = data;
  const memberType = parseMemberTypeSetting(me?.memberTypeSetting);
  const retryProfile = me ? undefined : reload;
  const retryBundle = data.bundleFailed ? reload : undefined;
  return (
    <>
      <Fragment key={data.key}>
        <NotificationsSection settings={settings} blocked={permissions.blocked} onRetry={retryBundle} />
        {staffAlerts ? <StaffAlertsSection meta={staffAlerts} prefs={data.staffPrefs} /> : null}
        {PUSH_DELIVERY_ENABLED ? <ClubChatsSection settings={settings} onRetry={retryBundle} /> : null}
        <MeetAlertsSection me={me} settings={settings} onRetry={retryProfile ?? retryBundle} />
        {memberType ? <ShowMeAsSection key={JSON.stringify(memberType)} loaded={memberType} change={change} /> : null}
        <PrivacySection me={me} onRetry={retryProfile} />
      </Fragment>
      <AccountSection permissions={permissions} />
      <HelpSection />
      <AppearanceSection {...theme} />
      <MapSection />
      <DangerZone />
      <PrimaryButton label="Sign Out" onPress={leave} />
    </>
  );
}
