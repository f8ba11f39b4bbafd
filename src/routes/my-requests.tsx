import { MyRequestsScreen } from "@/shops/navigators/MyRequestsScreen";
import { staffOnly } from "@/ui/navigation/StaffOnly";

export default staffOnly(MyRequestsScreen);
