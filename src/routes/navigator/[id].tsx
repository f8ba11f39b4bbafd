import { NotBuiltYet } from "@/shell/NotBuiltYet";
import { staffOnly } from "@/ui/StaffOnly";

export default staffOnly(NotBuiltYet);
