import { randomUUID } from 'node:crypto'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'

export interface BotPlace {
  id: string
  workspace: string
}

const TURN_MS = 60_000
/** This process, among all that share the database. */
const holder = randomUUID()

async function findTurn(c: Changing, { id: channel_id, workspace }: BotPlace) {
  const own = c.systemIn(workspace)
  const [turn] = await own.list('CrmChannelTurn', { query: { channel_id }, limit: 1 })
  return { own, turn }
}

/** Whether this process asks for the messages of a bot now: two at once would take them away from each other. */
export async function takeTurn(c: Changing, place: BotPlace) {
  await waitForTurn(c.queries, `messages of ${place.id}`)
  const { own, turn } = await findTurn(c, place)
  if (turn && turn.holder !== holder && turn.until > new Date().toISOString()) return false
  const next = { holder, until: new Date(Date.now() + TURN_MS).toISOString() }
  if (turn) await own.update('CrmChannelTurn', turn.id, next)
  else await own.create('CrmChannelTurn', { channel_id: place.id, ...next })
  return true
}

/** Lets another process go on at once. */
export async function giveTurnBack(c: Changing, place: BotPlace) {
  const { own, turn } = await findTurn(c, place)
  if (turn?.holder === holder) await own.remove('CrmChannelTurn', turn.id)
}
