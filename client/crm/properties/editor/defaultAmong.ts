/** What is suggested of some options, as far as it is still one of them. One that has got another name goes along. */
export function defaultAmong(options: readonly string[], suggested: unknown, renamed = { from: '', to: '' }) {
  const follow = (option: unknown) => {
    if (typeof option !== 'string') return ''
    return (option && option === renamed.from ? renamed.to : option).trim()
  }
  const isThere = (option: string) => !!option && options.some(each => each.trim() === option)
  if (!Array.isArray(suggested)) return isThere(follow(suggested)) ? follow(suggested) : null
  const kept = suggested.map(follow).filter(isThere)
  return kept.length ? kept : null
}
