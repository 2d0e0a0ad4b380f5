interface Part {
  text: string
  /** Where it leads. */
  address?: string
}

const links = /(?<![\p{L}\p{N}_])(?:https?:\/\/|www\.)[^\s<]+/giu

const count = (text: string, sign: string) => text.split(sign).length - 1

/** The signs that end a sentence belong to no address, nor does a bracket that was opened before it. */
function withoutEnd(found: string) {
  const opened = count(found, '(')
  let closed = count(found, ')')
  let end = found.length
  for (; end && '.,!?;:])}'.includes(found[end - 1]!); end--) if (found[end - 1] === ')' && closed-- <= opened) break
  return found.slice(0, end)
}

/** Finds the addresses of pages in what somebody has written. */
export function splitLinks(text: string): Part[] {
  const parts: Part[] = []
  let end = 0
  for (const { 0: found, index } of text.matchAll(links)) {
    const link = withoutEnd(found)
    const address = /^https?:/i.test(link) ? link : `https://${link}`
    if (!URL.canParse(address)) continue
    parts.push({ text: text.slice(end, index) }, { text: link, address })
    end = index + link.length
  }
  return [...parts, { text: text.slice(end) }].filter(part => part.text)
}
