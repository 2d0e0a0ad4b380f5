/** Where a customer finds something on their own page. Whoever has joined for two customers sees there the one that it is about. */
export const portalAddress = (workspace: string, customer: string, at: { section?: string; id?: string } = {}) =>
  `/CustomerPortal/${encodeURIComponent(workspace)}?${new URLSearchParams({ customer, ...at }).toString()}`
