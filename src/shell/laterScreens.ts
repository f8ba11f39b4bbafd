import { ComposerScreen } from "@/feed/composer/ComposerScreen";
import { ForumsScreen } from "@/feed/forums/ForumsScreen";
import { ThreadScreen } from "@/feed/forums/ThreadScreen";
import { JournalEntry } from "@/feed/post/JournalEntry";
import { PostDetail } from "@/feed/post/PostDetail";
import { SavedScreen } from "@/feed/saved/SavedScreen";
import { BlockedScreen } from "@/members/blocked/BlockedScreen";
import { ConnectionsScreen } from "@/members/connections/ConnectionsScreen";
import { EditProfileScreen } from "@/members/edit/EditProfileScreen";
import { SupporterPerksScreen } from "@/members/extras/SupporterPerksScreen";
import { HomeAreaScreen } from "@/members/home/HomeAreaScreen";
import { OnboardingScreen } from "@/members/onboarding/OnboardingScreen";
import { MemberScreen } from "@/members/page/MemberScreen";
import { ProfileScreen } from "@/members/profile/own/ProfileScreen";
import { ReferralsScreen } from "@/members/referrals/ReferralsScreen";
import { ShopReppinScreen } from "@/members/repping/ShopReppinScreen";
import { WelcomeBackScreen } from "@/members/welcomeBack/WelcomeBackScreen";
import { AccountsScreen } from "@/signin/accounts/AccountsScreen";
import { ForgotScreen } from "@/signin/forgot/ForgotScreen";
import { SignupScreen } from "@/signin/signup/SignupScreen";
import { besidePages } from "./links/besidePages";
import { NotFoundScreen } from "./links/NotFoundScreen";
import { NotBuiltYet } from "./NotBuiltYet";
import { AndroidUpdateSheet } from "./updates/AndroidUpdateSheet";
import { UpdateRequiredRoute } from "./updates/UpdateRequiredScreen";

/**
 * The screens that nobody sees first. They come in one piece: what two pieces share would be loaded with the start.
 * Functions, so that each module runs only once its screen opens.
 */
export const laterScreens = {
  AndroidUpdateSheet: () => AndroidUpdateSheet,
  CruiseRoute: () => besidePages("cruise", NotBuiltYet),
  JournalEntry: () => JournalEntry,
  NotFoundScreen: () => NotFoundScreen,
  SpottingRoute: () => besidePages("spotting", NotBuiltYet),
  UpdateRequiredRoute: () => UpdateRequiredRoute,
  AccountsScreen: () => AccountsScreen,
  BlockedScreen: () => BlockedScreen,
  ComposerScreen: () => ComposerScreen,
  ConnectionsScreen: () => ConnectionsScreen,
  EditProfileScreen: () => EditProfileScreen,
  ForgotScreen: () => ForgotScreen,
  ForumsScreen: () => ForumsScreen,
  HomeAreaScreen: () => HomeAreaScreen,
  MemberScreen: () => MemberScreen,
  OnboardingScreen: () => OnboardingScreen,
  PostDetail: () => PostDetail,
  ProfileScreen: () => ProfileScreen,
  ReferralsScreen: () => ReferralsScreen,
  SavedScreen: () => SavedScreen,
  ShopReppinScreen: () => ShopReppinScreen,
  SignupScreen: () => SignupScreen,
  SupporterPerksScreen: () => SupporterPerksScreen,
  ThreadScreen: () => ThreadScreen,
  WelcomeBackScreen: () => WelcomeBackScreen,
};
