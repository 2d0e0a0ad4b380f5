/** As programs write dates on this device: whoever made a file has most likely a similar one. */
export function writesDaysFirst() {
  const parts = new Intl.DateTimeFormat(navigator.language, { dateStyle: 'short' }).formatToParts()
  return parts.find(({ type }) => type === 'day' || type === 'month')?.type === 'day'
}
