import { join } from 'node:path'
import { Readable } from 'node:stream'
import { Answer } from '#server/core/door/answer.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { addressOf, storeFile } from '#server/core/files/files.ts'
import { openStoredFile } from '#server/core/files/openStoredFile.ts'
import { addToPartialFile, beginPartialFile, describePartialFile } from '#server/core/files/partialFiles.ts'
import { newKey } from '#server/core/files/receiveFile.ts'
import { allowanceOf, requireAllowance, requireSpace } from '#server/core/files/room.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import type { Settings } from '#server/core/settings.ts'
import { openConnection } from '#server/crm/messaging/telephony/bridge.ts'
import { isAvailable } from '#server/crm/messaging/telephony/calls.ts'
import { noRecording, recordingOver } from '#server/crm/messaging/telephony/errors.ts'

interface RecordingPart {
  connection_id: string
  instanceId: string
  call: string
  /** What the bridge calls the recording. */
  name: string
  size: number
  offset: number
  /** In base64. */
  part: string
  consent: string
  completedAt: string
}

/** Takes a part of a recording, and answers how much of it is here. Only what somebody has agreed to is taken. */
export async function takeRecording({ DATA_DIR, MAX_RECORDING_MB }: Settings, sent: RecordingPart, system: Reading) {
  const { call, name, size, offset, consent, completedAt } = sent
  const { c, connection } = await openConnection(system, sent)
  const [known] = await c.asSystem.list('PbxCall', {
    query: { connection_id: connection.id, providerCallId: call },
    limit: 1,
  })
  if (!connection.policy.recordings || !known) throw noRecording()
  const id = fixedId('pbx-recording', known.id, name)
  const folder = join(DATA_DIR, 'files')
  const { account } = c.caller
  await requireSpace(folder, size)
  if (!offset) await requireAllowance(c.queries, allowanceOf({ MAX_RECORDING_MB, DATA_DIR }), account, size)
  const upload = { account, id, purpose: 'call_recording', name, type: 'audio/wav', size } as const
  const partial = await beginPartialFile(c.queries, newKey(), upload)
  const bytes = Buffer.from(sent.part, 'base64')
  const now = partial.isStored
    ? partial
    : await addToPartialFile(c.queries, folder, partial, {
        offset,
        sent: Readable.from([bytes]),
        mostMegabytes: MAX_RECORDING_MB,
      })
  if (!now || now.received < size) return { received: now?.received ?? 0 }
  const file = await describePartialFile(folder, now)
  if (!/^(audio|video)\//.test(file.type)) throw wrongInput('This is no recording.')
  await system.change(async system => {
    const { c } = await openConnection(system, sent)
    if ((await c.asSystem.list('PbxRecording', { query: { id } })).length) return
    await storeFile(c.queries, { ...file, account, name, isOpen: false })
    await c.asSystem.create('PbxRecording', {
      id,
      call_id: known.id,
      file_url: addressOf(file.key),
      completedAt,
      consent,
    })
  })
  return { received: size }
}

/** For whoever may change the call, as long as it can be heard. */
export async function readRecording({ DATA_DIR }: Settings, { recording_id }: { recording_id: string }, c: Reading) {
  const { call_id, file_url, completedAt } = await c.asSystem.get('PbxRecording', recording_id)
  const { connection_id: id } = await c.get('PbxCall', call_id)
  const [connection] = await c.asSystem.list('PbxConnection', { query: { id } })
  const file = isAvailable(connection, completedAt) && (await openStoredFile(DATA_DIR, file_url))
  if (!file) throw recordingOver()
  return new Answer(Readable.fromWeb(file.stream() as Parameters<typeof Readable.fromWeb>[0]), {
    file: { name: 'recording.wav', type: 'audio/wav' },
  })
}
