import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { lookAtMail } from '#server/email/policies/lookAtMail.ts'

test('a mail that takes long to read keeps nobody waiting in other workspaces', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'ririda-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const [long, short] = [join(folder, 'long'), join(folder, 'short')]
  await writeFile(long, `From: eve@mail.test\r\n\r\n${'\n'.repeat(4_000_000)}`)
  await writeFile(short, 'From: ben@mail.test\r\nSubject: Offer\r\n\r\nHello')
  const read: string[] = []
  const lookFor = async (workspace: string, path: string) => {
    const look = await lookAtMail(workspace, path)
    read.push(workspace)
    return look
  }
  const [, look] = await Promise.all([lookFor('eve', long), lookFor('ada', short)])
  expect(read).toEqual(['ada', 'eve'])
  expect(look).toEqual({ words: expect.stringContaining('offer'), hasActiveFile: false })
})
