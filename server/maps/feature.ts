import { z } from 'zod'
import * as functions from '#common/maps/functions.ts'
import { anyone, signedIn } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { publicFetch } from '#server/core/outside/publicFetch.ts'
import { findPin } from '#server/maps/shared/findPin.ts'

export default feature(functions, f => {
  const { MAP_TILES: address = null, MAP_ATTRIBUTION } = f.settings
  f.pageSource('img-src', address?.replace('{s}', '*'))
  const [link = ''] = /https?:\/\/\S+$/.exec(MAP_ATTRIBUTION) ?? []
  const attribution = { text: MAP_ATTRIBUTION.replace(link, '').trim(), link }
  f.function('getMapTiles', { input: {}, access: anyone({ most: 10_000 }) }, () => ({ address, attribution }))
  f.function('resolveMapLocation', { input: { url: z.string().max(4096) }, access: signedIn }, async ({ url }) => {
    const pin = await findPin(url, publicFetch).catch(() => null) // nobody answers there
    return pin ? { status: 'resolved', ...pin } : { status: 'unresolved' }
  })
})
