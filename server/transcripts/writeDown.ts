import type { InputOf } from '#common/core/functions.ts'
import { findNotetaker } from '#common/transcripts/findNotetaker.ts'
import type * as functions from '#common/transcripts/functions.ts'
import { SPEECH_RATE } from '#common/transcripts/speech.ts'
import { openModels, requireModel } from '#server/assistant/shared/models.ts'
import { insideOf, readCall, readOwn, tell, waitForCall } from '#server/calls/shared/inCall.ts'
import { makeLink, openLink } from '#server/core/accounts/links.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { notNotetaker } from '#server/transcripts/errors.ts'
import { inAMinute, postTranscript } from '#server/transcripts/postTranscript.ts'
import { appendTranscript } from '#server/transcripts/shared/appendTranscript.ts'

const PURPOSE = 'speaker'
/** What was said while the line was gone may come days later. */
const LASTS_MS = 7 * 86_400_000

/** Whose words somebody may send. */
interface Grant {
  account: string
  call: string
  workspace: string
  email: string
  name: string
}

const isNotTheirs = () => notNotetaker()

export const setNotetaker =
  (settings: Settings) =>
  async ({ callId, isOn, isUnable }: InputOf<typeof functions.setNotetaker>, c: Changing) => {
    await waitForCall(c, callId)
    const view = await readCall(c.asSystem, callId)
    const { id, user_email } = await readOwn(c, view.call)
    const writes = findNotetaker(view)
    if (isOn === !!writes) return {}
    if (!isOn && writes !== user_email) throw isNotTheirs()
    if (isOn) requireModel(openModels(settings))
    const inside = insideOf(c, view.call)
    await inside.update('CallParticipant', id, { cannot_write: !!isUnable }) // whoever asks for it tries once more
    const next = isUnable && findNotetaker(await readCall(c.asSystem, callId))
    await inside.update('CallSession', callId, { notetaker: isOn ? user_email : next || null })
    const { scope_type, workspace_id: workspace } = view.call
    if (isOn && scope_type === 'CHAT_CHANNEL')
      await c.start(postTranscript, { call: callId, workspace, account: c.caller.account }, inAMinute())
    await tell(c, view.call)
    return {}
  }

export const authorizeSpeaker =
  (settings: Settings) =>
  async ({ callId, email }: InputOf<typeof functions.callTranscriptReady>, c: Changing) => {
    const { call, participants } = await readCall(c.asSystem, callId)
    const speaker = participants.find(({ user_email }) => user_email === email)
    if (findNotetaker({ call, participants }) !== c.caller.email || speaker?.invite_status !== 'JOINED')
      throw isNotTheirs()
    requireModel(openModels(settings)) // some meetings want notes wherever they are
    const { account } = c.caller
    const grant: Grant = { account, call: callId, workspace: call.workspace_id ?? '', email, name: speaker.user_name }
    return { grant: await makeLink(c.queries, PURPOSE, JSON.stringify(grant), new Date(Date.now() + LASTS_MS)) }
  }

/** A sound file of 16-bit samples for one ear. */
function toWave(samples: Buffer) {
  const head = Buffer.alloc(44)
  head.write('RIFF', 0)
  head.writeUInt32LE(36 + samples.length, 4)
  head.write('WAVEfmt ', 8)
  head.writeUInt32LE(16, 16)
  head.writeUInt16LE(1, 20)
  head.writeUInt16LE(1, 22)
  head.writeUInt32LE(SPEECH_RATE, 24)
  head.writeUInt32LE(SPEECH_RATE * 2, 28)
  head.writeUInt16LE(2, 32)
  head.writeUInt16LE(16, 34)
  head.write('data', 36)
  head.writeUInt32LE(samples.length, 40)
  return new Blob([head, samples], { type: 'audio/wav' })
}

/** Writes down what somebody has said. It goes by what was said before, or names would change from one turn to the next. */
export const transcribeTurn =
  (settings: Settings) =>
  async (
    { grant, turnId, previousTurnId, capturedAt, audio }: InputOf<typeof functions.callTranscribeTurn>,
    c: Reading,
  ) => {
    const {
      account,
      call: call_id,
      workspace,
      email,
      name,
    } = JSON.parse(await openLink(c.queries, PURPOSE, grant)) as Grant
    if (account !== c.caller.account) throw forbidden()
    const call = await c.get('CallSession', call_id) // whoever has been shut out says nothing there any more
    const inside = c.systemIn(workspace)
    const ids = [turnId, previousTurnId].filter(id => id !== undefined)
    const known = await inside.list('CallTranscript', { query: { call_id, id: ids } })
    const same = known.find(({ id }) => id === turnId)
    if (same) return { transcript: same }

    const samples = Buffer.from(audio, 'base64')
    const { text, language } = await openModels(settings).transcribe(
      toWave(samples),
      'turn.wav',
      undefined,
      known[0]?.text,
    )
    if (!text) return { transcript: null }
    // Clocks of devices go wrong.
    const said = Math.min(Math.max(capturedAt, Date.parse(call.created_date)), Date.now())
    const transcript = await c.change(c =>
      appendTranscript(c, call, {
        id: turnId,
        text,
        language,
        speaker_email: email,
        speaker_name: name,
        captured_at: new Date(said).toISOString(),
        seconds: samples.length / 2 / SPEECH_RATE,
      }),
    )
    return { transcript }
  }
