import { errorWords, statusWords } from "@/lib/errors";
import { space } from "@/ui/kit/metrics";
import { Row } from "@/ui/kit/Row";
import { Spinner } from "@/ui/kit/Spinner";
import type { Loaded } from "@/ui/load/useLoad";

type Props = { load: Pick<Loaded<unknown>, "failed" | "reload">; failure: string };

/** Stands in for a section of the console: a spinner, or after a failure a row that retries. */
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
