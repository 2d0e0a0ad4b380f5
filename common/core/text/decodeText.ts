import type { Language } from '#common/core/text/language.ts'

/** Browsers and Node have it alike. */
declare class TextDecoder {
  constructor(encoding: string, options?: { fatal: boolean })
  decode(bytes: Uint8Array): string
}

/** Unicode, or nothing if the bytes are none. */
export function decodeUnicode(bytes: Uint8Array) {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return undefined
  }
}

/** So many letters beyond the Latin ones stand in a row only where a text is in Persian. */
const isPersian = /[^ -~\s]{5}/

/** What spreadsheet programs write unless they are told to use Unicode. */
function decodeOlderText(bytes: Uint8Array, language: Language) {
  const turkish = new TextDecoder('windows-1254').decode(bytes)
  if (language !== 'fa' && !isPersian.test(turkish)) return turkish
  // That encoding has no Persian "ye", so others write the Arabic one, which looks the same to them.
  return new TextDecoder('windows-1256').decode(bytes).replaceAll('ي', 'ی').replaceAll('ك', 'ک')
}

/** The text of a file, also of older programs. `language`: that of whoever has it. */
export function decodeText(bytes: Uint8Array, language: Language) {
  const [first, second] = bytes
  if (first === 0xff && second === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  if (first === 0xfe && second === 0xff) return new TextDecoder('utf-16be').decode(bytes)
  return decodeUnicode(bytes) ?? decodeOlderText(bytes, language)
}
