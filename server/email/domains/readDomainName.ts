const isLabel = (label: string) => label.length <= 63 && /^[a-z\d-]+$/.test(label) && !/^-|-$/.test(label)

/** The domain in what somebody has typed or pasted, such as an address of its website, as the DNS writes it. */
export function readDomainName(text: string) {
  const address = text.trim().replace(/^.*@/, '')
  const url = `http://${address.replace(/^[a-z]+:\/\//i, '')}`
  if (!URL.canParse(url)) return
  const name = new URL(url).hostname.replace(/^www\./, '').replace(/\.$/, '')
  const labels = name.split('.')
  const isDomain = labels.length > 1 && name.length <= 253 && labels.every(isLabel) && !/^\d+$/.test(labels.at(-1)!)
  return isDomain ? name : undefined
}
