import { resolve } from 'node:path'
import { Readable } from 'node:stream'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn, timeZoneLabel } from '#common/core/text/timeZones.ts'
import { transcriptToText } from '#common/transcripts/transcriptToText.ts'
import { transcriptTurnsFromRows } from '#common/transcripts/transcriptTurnsFromRows.ts'
import { readCall } from '#server/calls/shared/inCall.ts'
import { workFor } from '#server/calls/shared/workFor.ts'
import { findHost, postFile } from '#server/chat/shared/noteCall.ts'
import { readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { storeFile } from '#server/core/files/files.ts'
import { receiveFile } from '#server/core/files/receiveFile.ts'
import { job } from '#server/core/jobs/jobs.ts'
import type { Settings } from '#server/core/settings.ts'
import { textIn } from '#server/transcripts/copy.ts'

interface Place {
  call: string
  workspace: string | null
  /** Who wanted it written down. */
  account: string
}

/** Puts what was said into the conversation where people have called each other: they have no other place to look for it. */
export const postTranscript = job<Place>('postTranscript')

const MINUTE_MS = 60_000
/** The last words may still be on their way. */
export const inAMinute = () => ({ after: new Date(Date.now() + MINUTE_MS) })

const isOver = ({ status, ended_at }: RecordOf<'CallSession'>) =>
  status === 'ENDED' && Date.parse(ended_at ?? '') < Date.now() - MINUTE_MS / 2

export const servePosting =
  ({ DATA_DIR, MAX_FILE_MB }: Settings) =>
  async (place: Place, { change }: Pick<Changing, 'change'>) => {
    const { account } = place
    const written = await change(async system => {
      const { c, inside } = await workFor(system, place)
      const [call] = await inside.list('CallSession', { query: { id: place.call }, limit: 1 })
      if (!call) return
      if (!isOver(call)) {
        await c.start(postTranscript, place, inAMinute())
        return
      }
      const reader = await readAccount(c.queries, account)
      const language = reader.language_preference ?? 'en'
      const { participants } = await readCall(inside, call.id)
      const rows = await inside.list('CallTranscript', { query: { call_id: call.id, source: 'LIVE' }, limit: 20_000 })
      const segments = transcriptTurnsFromRows(rows, participants, '', language)
      // One clock for all, though people may have others.
      const timeZone = timeZoneOf(reader) || 'UTC'
      const began = new Date(call.created_date)
      const name = `${textIn(language)('Transcript')} ${clockIn(timeZone, began).day}.txt`
      const said = transcriptToText(segments, language, timeZone)
      return { call, name, text: said && `${timeZoneLabel(timeZone, began)}\n\n${said}` }
    })
    if (!written?.text) return
    const { call, name, text } = written
    const sent = Readable.from([Buffer.from(text)])
    const file = await receiveFile(resolve(DATA_DIR, 'files'), sent, 'text/plain', MAX_FILE_MB)
    await change(async system => {
      const { c } = await workFor(system, place)
      const host = (await findHost(c, call)) ?? c
      await storeFile(c.queries, { ...file, account: host.caller.account, name, isOpen: false })
      const { key, size, type: file_type } = file
      const attachment = { file_url: `/api/uploads/platform/${key}`, file_name: name, file_type, size }
      await postFile(host, call.scope_id, `transcript-${call.id}`, attachment)
    })
  }
