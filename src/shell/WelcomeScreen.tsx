import { LoginScreen } from "@/signin/login/LoginScreen";

export const WelcomeScreen = () => <LoginScreen gate />;
