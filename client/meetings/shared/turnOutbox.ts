import { openStore } from '#client/core/device/openStore.ts'
import { toBase64 } from '#client/core/files/toBase64.ts'
import { pauseOrOnline } from '#client/core/http/pauseOrOnline.ts'
import { isPassing, isRefusedAccess, refusalStatus } from '#client/core/http/requestErrors.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { HAS_TURNS } from '#client/meetings/shared/deviceKeys.ts'
import type { CapturedTurn } from '#client/meetings/transcripts/capture/createTurnCapture.ts'
import { callTranscribeTurn } from '#client/meetings/transcripts/data.ts'

interface WaitingTurn extends CapturedTurn {
  /** Whose session sends it, by e-mail. */
  owner: string
  failures: number
}

const turns = openStore<WaitingTurn>('ririda-said')
const keyOf = ({ capturedAt, turnId }: CapturedTurn) => `${capturedAt} ${turnId}`

const AT_ONCE = 4
const MOST_FAILURES = 5
const PAUSE_MS = 5_000

/** "signed-out": it waits until its owner is back. */
type Outcome = 'done' | 'later' | 'signed-out'

async function send({ failures, ...turn }: WaitingTurn): Promise<Outcome> {
  const { grant, turnId, previousTurnId, capturedAt, audio } = turn
  try {
    await callTranscribeTurn({ grant, turnId, previousTurnId, capturedAt, audio: await toBase64(new Blob([audio])) })
  } catch (error) {
    if (refusalStatus(error) === 401) return 'signed-out'
    if (isPassing(error)) return 'later'
    // What the server never takes keeps nothing else back.
    if (!isRefusedAccess(error) && failures < MOST_FAILURES) {
      await turns.update(keyOf(turn), now => ({ ...now, failures: now.failures + 1 }))
      return 'later'
    }
    console.warn('Something that was said could not be written down:', error)
  }
  await turns.remove(keyOf(turn))
  return 'done'
}

/** Sends what this person's device has heard and the server does not know. One tab at a time does so. */
export const sendTurns = (owner: string) =>
  navigator.locks.request('ririda-said', async () => {
    for (;;) {
      const all = await turns.list()
      if (!all.length) deviceStorage.remove(HAS_TURNS)
      const next = all.filter(turn => turn.owner === owner).slice(0, AT_ONCE)
      if (!next.length) return
      const outcomes = await Promise.all(next.map(send))
      if (outcomes.includes('signed-out')) return
      if (outcomes.includes('later')) await pauseOrOnline(PAUSE_MS)
    }
  })

/** Keeps it on the device until it is written down, so that neither a lost line nor a closed tab loses a word. */
export async function keepTurn(turn: CapturedTurn, owner: string) {
  deviceStorage.set(HAS_TURNS, 'true')
  await turns.put(keyOf(turn), { ...turn, owner, failures: 0 })
  await sendTurns(owner)
}
