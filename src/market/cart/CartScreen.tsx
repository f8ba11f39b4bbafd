import { useAuth } from "@/identity/useAuth";
import { counted } from "@/lib/text";
import { Panel } from "@/ui/kit/Panel";
import { PrimaryButton } from "@/ui/kit/PrimaryButton";
import { SummaryRow } from "@/ui/kit/SummaryRow";
import { LoadState } from "@/ui/load/LoadState";
import { usePull } from "@/ui/load/usePull";
import { openTab } from "@/ui/navigation/navigate";
import { openSignIn } from "@/ui/navigation/openModal";
import { Page } from "@/ui/Page";
import { SkeletonRows } from "@/ui/state/Skeleton";
import { StateMessage } from "@/ui/state/StateMessage";
import { EscrowNote } from "../EscrowNote";
import { MarketplaceGate } from "../MarketplaceGate";
import { cartSummary, dollarsText, groupBySeller, itemCount } from "./cart.rules";
import { SellerCard } from "./SellerCard";
import { useCart } from "./useCart";

export const CartScreen = () => (
  <MarketplaceGate title="Cart">
    <CartScreenInner />
  </MarketplaceGate>
);

function CartScreenInner() {
  if (useAuth().signedIn) return <MemberCart />;
  return (
    <Page title="Cart">
      <StateMessage
        icon="cart-outline"
        title="Sign in to use your cart"
        body="Your cart follows your account, so it's the same on the app and the web."
        cta="SIGN IN"
        onCta={() => openSignIn()}
      />
    </Page>
  );
}

function MemberCart() {
  const cart = useCart();
  const { load } = cart;
  // Also reloads on return, since the checkout may have emptied the cart.
  const pull = usePull(load);
  const lines = load.data?.lines ?? [];

  if (load.loading || load.failed) {
    return (
      <Page title="Cart" scroll>
        <LoadState load={load} skeleton={SkeletonRows} />
      </Page>
    );
  }
  if (!lines.length) {
    return (
      <Page title="Cart">
        <StateMessage
          icon="cart-outline"
          title="Nothing in the cart"
          body="Add parts from different sellers and pay for each seller's shipping once."
          cta="BROWSE PARTS"
          onCta={() => openTab("/market")}
        />
      </Page>
    );
  }

  const groups = groupBySeller(lines);
  const count = itemCount(lines);
  const { subtotal, shipping, tax, total } = cartSummary(groups, load.data?.totals);
  return (
    <Page title={`Cart · ${count}`} scroll pull={pull}>
      {groups.map((group) => (
        <SellerCard key={group.sellerId} group={group} cart={cart} />
      ))}
      <Panel compact>
        <SummaryRow name={`Subtotal · ${counted(count, "item")}`} value={dollarsText(subtotal)} />
        <SummaryRow
          name={`Shipping · ${counted(groups.length, "seller")}`}
          value={shipping > 0 ? dollarsText(shipping) : "Free"}
        />
        {tax > 0 ? <SummaryRow name="Tax" value={dollarsText(tax)} /> : null}
        <SummaryRow name="Total" value={dollarsText(total)} large="row" />
      </Panel>
      <EscrowNote text="One payment, held in escrow per seller. Each seller ships separately and is paid 14 days after the sale, or 7 days after you confirm receipt, whichever is later. Until then you can open a dispute." />
      <PrimaryButton
        label={`CHECKOUT ${dollarsText(total)}`}
        busy={cart.checkingOut}
        disabled={cart.changing}
        onPress={cart.checkOut}
      />
    </Page>
  );
}
