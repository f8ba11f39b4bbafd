import { Badge } from "@/ui/kit/Badge";
import { Wrap } from "@/ui/kit/Wrap";

export function Tags({ labels }: { labels: string[] }) {
  if (labels.length === 0) return null;
  return (
    <Wrap gap={6}>
      {labels.map((label) => (
        <Badge key={label} label={label} />
      ))}
    </Wrap>
  );
}
