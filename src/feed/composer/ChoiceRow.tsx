import { ChoiceCard } from "@/ui/kit/ChoiceCard";
import { Thumb } from "@/ui/kit/Thumb";

type Props = { title: string; sub?: string; picture?: string | null; chosen: boolean; onPress: () => void };

/** An option in a list of cars or builds. */
export function ChoiceRow({ picture, ...choice }: Props) {
  return <ChoiceCard {...choice} leading={<Thumb wide icon="car-sport-outline" uri={picture} />} />;
}
