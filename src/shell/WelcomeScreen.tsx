import { LoginScreen } from "@/signin/LoginScreen";

export const WelcomeScreen = () => <LoginScreen gate />;
