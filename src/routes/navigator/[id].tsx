import { NavigatorScreen } from "@/shops/navigators/NavigatorScreen";
import { staffOnly } from "@/ui/navigation/StaffOnly";

export default staffOnly(NavigatorScreen);
