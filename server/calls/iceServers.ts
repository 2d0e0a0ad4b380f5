import { createHmac } from 'node:crypto'
import type { getIceServers } from '#common/calls/functions.ts'
import type { AnswerOf } from '#common/core/functions.ts'
import type { Caller } from '#server/core/reach/callers.ts'
import type { Settings } from '#server/core/settings.ts'

const TTL_SECONDS = 3600

/** Relays let nobody through who was not given a name and a password for this hour. */
export function iceServersFor(
  { account }: Pick<Caller, 'account'>,
  { ICE_SERVERS, TURN_SECRET }: Pick<Settings, 'ICE_SERVERS' | 'TURN_SECRET'>,
): AnswerOf<typeof getIceServers> {
  const isRelay = (url: string) => url.startsWith('turn')
  const relays = ICE_SERVERS.filter(isRelay)
  const others = ICE_SERVERS.filter(url => !isRelay(url))
  const iceServers: AnswerOf<typeof getIceServers>['iceServers'] = others.length ? [{ urls: others }] : []
  if (relays.length && TURN_SECRET) {
    const username = `${Math.floor(Date.now() / 1000) + TTL_SECONDS}:${account}`
    const credential = createHmac('sha1', TURN_SECRET).update(username).digest('base64')
    iceServers.push({ urls: relays, username, credential })
  }
  return { iceServers, ttlSeconds: TTL_SECONDS }
}
