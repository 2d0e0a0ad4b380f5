/** "Sales & Ops!" is "sales-ops": the Latin letters and digits of a text, with a sign between its words. No others are left. */
export const toSlug = (text: string, sign = '-') => (text.toLowerCase().match(/[a-z0-9]+/g) ?? []).join(sign)
