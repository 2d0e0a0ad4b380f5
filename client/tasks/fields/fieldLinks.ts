/** What somebody has typed as an address, if it may be opened: only pages, never a script. */
export function openableUrl(text: string) {
  const address = text.trim()
  if (!address || /\s/.test(address)) return ''
  const whole = /^[a-z][a-z\d+.-]*:(?!\d)/i.test(address) ? address : `https://${address}`
  if (!URL.canParse(whole)) return ''
  const { protocol, hostname, href } = new URL(whole)
  return /^https?:$/.test(protocol) && hostname.includes('.') ? href : ''
}

/** The site to which an address leads, as people call it. What can not be opened stays as it was typed. */
export function urlDisplayText(text: string) {
  const url = openableUrl(text)
  return url ? new URL(url).hostname.replace(/^www\./, '') : text.trim()
}
