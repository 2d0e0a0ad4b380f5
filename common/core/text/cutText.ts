/**
 * The beginning of a text, as it can be stored: without half a character at its end, nor anything else that no text in the database can
 * hold. For what strangers send, and for excerpts.
 */
export const cutText = (text: string, length: number) =>
  text
    .slice(0, length)
    .replaceAll('\0', '')
    .replaceAll(/[\ud800-\udbff](?![\udc00-\udfff])|(?<![\ud800-\udbff])[\udc00-\udfff]/g, '')
