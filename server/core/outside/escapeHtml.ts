/** A text as it stands in a page or an attribute, whatever somebody has written in it. Sign by sign, it would take five times as long. */
export const escapeHtml = (text: string) =>
  text.replaceAll('&', '&#38;').replaceAll('<', '&#60;').replaceAll('>', '&#62;').replaceAll('"', '&#34;')
