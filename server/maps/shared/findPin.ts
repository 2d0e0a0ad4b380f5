import type { Coordinates } from '#common/maps/locationText.ts'
import { parseMapLocation, readMapUrl } from '#common/maps/mapLocation.ts'
import type { publicFetch } from '#server/core/outside/publicFetch.ts'

const MOST_STEPS = 5

/** Follows the link of a map to where it says its pin. It leads from one map to another, and nowhere else. */
export async function findPin(address: string, fetch: typeof publicFetch): Promise<Coordinates | null> {
  let link = readMapUrl(address)
  for (let step = 0; link; step++) {
    const { lat, lng } = parseMapLocation(link.url.href)
    if (lat !== null && lng !== null) return { lat, lng }
    if (step === MOST_STEPS) return null
    const { headers } = await fetch(link.url.href, { method: 'HEAD' })
    const next = headers.get('location')
    link = next && URL.canParse(next, link.url.href) ? readMapUrl(new URL(next, link.url.href).href) : null
  }
  return null
}
