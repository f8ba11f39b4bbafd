import { space } from "@/ui/kit/metrics";
import { List } from "@/ui/load/List";
import { NotLoaded } from "@/ui/load/NotLoaded";
import { openSignIn } from "@/ui/navigation/openModal";
import { Page } from "@/ui/Page";
import { PageSpinner } from "@/ui/state/PageSpinner";
import { StateMessage } from "@/ui/state/StateMessage";
import { SavedMeets } from "./SavedMeets";
import { SavedRow } from "./SavedRow";
import { useSaved } from "./useSaved";

/** The list of saved meets and posts. */
export function SavedScreen() {
  const { isGuest, saved, open, refresh, ...list } = useSaved();
  const isPartial = saved?.failed && saved.posts.length + saved.meets.length > 0;
  return (
    <Page title="Saved">
      {isGuest ? (
        <StateMessage
          icon="bookmark-outline"
          title="Save posts and meets to find them again"
          cta="Sign In"
          onCta={() => openSignIn()}
        />
      ) : saved ? (
        <List
          load={{ ...list, refresh, reload: refresh, loading: false, failed: undefined }}
          data={saved.posts}
          keyOf={({ key }) => key}
          renderRow={(post) => (
            <SavedRow
              image={post.image}
              icon="bookmark-outline"
              title={post.title}
              line={post.sub}
              onOpen={() => open(post)}
            />
          )}
          header={<SavedMeets meets={saved.meets} withPosts={saved.posts.length > 0} />}
          empty={saved.meets.length ? null : <Nothing failed={saved.failed} onRetry={refresh} />}
          footer={isPartial ? <NotLoaded what="rest" onRetry={refresh} /> : null}
          gap={space.s}
        />
      ) : (
        <PageSpinner />
      )}
    </Page>
  );
}

function Nothing({ failed, onRetry }: { failed: boolean; onRetry: () => void }) {
  if (failed) {
    const body = "Pull down to try again.";
    return <StateMessage kind="offline" title="Could not load" body={body} cta="Try Again" onCta={onRetry} />;
  }
  return (
    <StateMessage
      icon="bookmark-outline"
      title="Nothing saved yet"
      body="Tap the ⋯ on any post, or the bookmark on a meet. It stays saved on every device you sign in on."
    />
  );
}
