import type { Changing } from '#server/core/feature.ts'

export const CHANNEL = '/portal'

/** Has the open page of somebody who has joined read again what it shows. `principal`: their `PortalPrincipal`. */
export const tellPortal = (c: Pick<Changing, 'say'>, principal: string) =>
  c.say({ channel: CHANNEL, room: principal, event: 'portal:changed', words: {} })
