import { useAuth } from "@/identity/useAuth";
import { openSignIn } from "@/ui/navigation/openModal";
import { Page } from "@/ui/Page";
import { SkeletonRows } from "@/ui/state/Skeleton";
import { StateMessage } from "@/ui/state/StateMessage";
import { InboxPager } from "./InboxPager";

export function MessagesScreen({ root = false }: { root?: boolean }) {
  const { ready, user } = useAuth();
  return (
    <Page title="Messages" root={root}>
      {ready ? null : <SkeletonRows />}
      {ready && user ? <InboxPager key={user.sub} me={user.sub} root={root} /> : null}
      {ready && !user ? (
        <StateMessage
          icon="chatbubbles-outline"
          title="Your conversations live here"
          cta="Sign In"
          onCta={() => openSignIn()}
        />
      ) : null}
    </Page>
  );
}

export function ChatsTab() {
  return <MessagesScreen root />;
}
