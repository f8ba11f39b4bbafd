import { NavRequestScreen } from "@/shops/navigators/NavRequestScreen";
import { staffOnly } from "@/ui/navigation/StaffOnly";

export default staffOnly(NavRequestScreen);
