import { errorWords, statusWords } from "@/lib/errors";
import { space } from "@/ui/kit/metrics";
import { Row } from "@/ui/kit/Row";
import { Spinner } from "@/ui/kit/Spinner";
import type { Loaded } from "@/ui/load/useLoad";

type Props = { load: Pick<Loaded<unknown>, "failed" | "reload">; failure: string };

/** Replaces a section of the console with a spinner, or with a retry row after a failure. */
export function SectionLoad({ load, failure }: Props) {
  if (!load.failed) return <Spinner style={{ padding: space.l }} />;
  return (
    <Row
      icon="refresh"
      title={failure}
      sub={`${statusWords(load.failed) ?? errorWords(load.failed, failure)} · tap to retry`}
      onPress={load.reload}
    />
  );
}
