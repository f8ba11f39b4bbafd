export { AccountsScreen as default } from "@/signin/accounts/AccountsScreen";
