import { NotBuiltYet } from "@/shell/NotBuiltYet";
import { staffOnly } from "@/ui/navigation/StaffOnly";

export default staffOnly(NotBuiltYet);
