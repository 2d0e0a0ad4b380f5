/** A text as it stands in a page or an attribute, whatever somebody has written in it. */
export const escapeHtml = (text: string) => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)
