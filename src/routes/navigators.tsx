import { NavigatorsScreen } from "@/shops/navigators/NavigatorsScreen";
import { staffOnly } from "@/ui/navigation/StaffOnly";

export default staffOnly(NavigatorsScreen);
