import { ChoiceCard } from "@/ui/kit/ChoiceCard";
import { Thumb } from "@/ui/kit/Thumb";

type Props = { title: string; sub?: string; picture?: string | null; chosen: boolean; onPress: () => void };

/** A car or build of which one is chosen. */
export function ChoiceRow({ picture, ...choice }: Props) {
  return <ChoiceCard {...choice} leading={<Thumb wide icon="car-sport-outline" uri={picture} />} />;
}
