import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'

type Address = Pick<Location, 'pathname' | 'search' | 'hash'>

/** Where an interaction opens on a page that shows them. On the page where the person is, all else in the address stays. */
export function interactionAddress(
  surfacePath: string | undefined,
  here: Address,
  chosen: { interaction?: string; tab?: string },
) {
  const target = new URL(surfacePath ?? createPageUrl('Interactions'), 'https://here')
  if (target.pathname === here.pathname) Object.assign(target, { search: here.search, hash: here.hash })
  const { searchParams } = target
  for (const [name, value] of [
    ['interaction', chosen.interaction],
    ['interaction_tab', chosen.tab],
  ] as const) {
    if (value) searchParams.set(name, value)
    else searchParams.delete(name)
  }
  return `${target.pathname}${target.search}${target.hash}`
}
