export { PersonRow as MemberRow } from "@/ui/kit/PersonRow";
