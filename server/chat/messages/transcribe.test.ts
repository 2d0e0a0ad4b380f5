import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'
import { expect, onTestFinished, test } from 'vitest'
import { openTranscriber } from '#server/chat/messages/transcribe.ts'
import { readSettings } from '#server/core/settings.ts'

test('what somebody says is written down by the service that is set, and whoever asks hears why it is not', async () => {
  const DATA_DIR = mkdtempSync(join(tmpdir(), 'ririda-'))
  const key = 'a'.repeat(64)
  mkdirSync(join(DATA_DIR, 'files'))
  writeFileSync(join(DATA_DIR, 'files', key), 'Good morning')
  const service = createServer(async (request, response) => {
    const form = await text(request)
    const [, language] = /name="language"\s+(\w+)/.exec(form)!
    const isRight = request.headers.authorization === 'Bearer key' && form.includes('filename="voice-note-1.webm"')
    if (language === 'en') response.writeHead(500).end('<html>')
    else response.end(JSON.stringify({ text: isRight && form.includes('Good morning') ? ' Good morning. ' : '' }))
  }).listen(0)
  onTestFinished(() => {
    service.close()
    rmSync(DATA_DIR, { recursive: true })
  })
  const ASSISTANT_URL = `http://127.0.0.1:${(service.address() as AddressInfo).port}`
  const transcribe = openTranscriber(readSettings({ DATA_DIR, ASSISTANT_KEY: 'key', ASSISTANT_URL }))
  const noteWith = (key: string) => ({
    attachments: [
      { file_name: 'plan.pdf' },
      { file_name: 'voice-note-1.webm', file_url: `/api/uploads/platform/${key}` },
    ],
  })
  expect(await transcribe(noteWith(key), 'fa')).toEqual({ text: 'Good morning.' })
  await expect(transcribe(noteWith(key), 'en')).rejects.toMatchObject({ code: 'NOT_TRANSCRIBED' })
  await expect(transcribe(noteWith('b'.repeat(64)), 'fa')).rejects.toMatchObject({ code: 'NOT_FOUND' })
  await expect(transcribe(noteWith('../../secret.key'), 'fa')).rejects.toMatchObject({ code: 'NOT_FOUND' })
  const nobody = openTranscriber(readSettings({ DATA_DIR }))
  await expect(nobody(noteWith(key), 'fa')).rejects.toThrow('Transcription is not configured')
})
