export const shopRoute = (id: string) => ({ pathname: "/shop/[id]" as const, params: { id } });

export const takesRoute = (id: string, name: string) => ({
  pathname: "/shop-takes/[id]" as const,
  params: { id, name },
});

/** `edit` is the id of the member's existing take. */
export const takeEditorRoute = (shop: string, edit?: string) => ({
  pathname: "/take-new" as const,
  params: { shop, ...(edit && { edit }) },
});
