import { z } from 'zod'
import * as functions from '#common/clips/notes/functions.ts'
import { readTranscriptLine } from '#common/clips/notes/transcript.ts'
import { languages } from '#common/core/text/language.ts'
import { forPreview } from '#server/assistant/shared/forPreview.ts'
import { openWriter } from '#server/clips/notes/describeClip.ts'
import {
  failHearing,
  hearClip,
  LONGEST_TRANSCRIPT,
  requestTranscript,
  saveTranscript,
  serveHearing,
} from '#server/clips/notes/transcript.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id, revision } from '#server/core/inputs.ts'

const email = z.string().nullish()
const text = z.string().max(LONGEST_TRANSCRIPT)
const seconds = z.number().min(0).max(1_000_000)

/** What people say about a clip, and what is said in it: whoever sees the clip reads it. */
export default feature(functions, f => {
  const ofClip = { parent: { ScreenClip: 'clip_id' }, read: 'VIEW' } as const
  f.record('ScreenClipTranscript', {
    ...ofClip,
    fields: {
      clip_id: id,
      text,
      language: z.string(),
      source: z.enum(['EDITOR', 'OPENAI_STT']),
      updated_by: email,
      status: z.enum(['READY', 'PROCESSING', 'FAILED']),
    },
    write: 'SYSTEM',
    search: [() => [], 'text'],
    found: ({ clip_id, text }) => ({
      kind: 'clip',
      title: readTranscriptLine(text.split('\n', 1)[0]!).text.slice(0, 100),
      clip_id,
    }),
    projections: { found: ['clip_id'] },
  })
  f.record('ScreenClipChapter', {
    ...ofClip,
    fields: {
      clip_id: id,
      title: z.string().trim().min(1).max(300),
      start_seconds: seconds,
      order: z.int().optional(),
    },
    write: { own: 'COMMENT' },
    skipsTrash: true,
  })
  f.record('ScreenClipAnnotation', {
    ...ofClip,
    fields: { clip_id: id, body: z.string().trim().min(1).max(10_000), at_seconds: seconds },
    write: { own: 'COMMENT' },
    tallies: { ScreenClip: () => ({ comment_count: true }) },
    skipsTrash: true,
  })
  f.record('ScreenClipSummary', {
    ...ofClip,
    fields: {
      clip_id: id,
      summary: z.string(),
      source: z.enum(['ORLEK', 'TRANSCRIPT_EXTRACTIVE']),
      generated_by: email,
    },
    write: 'SYSTEM',
    skipsTrash: true,
  })

  const writes = on('ScreenClip', 'clip_id', 'COMMENT')
  f.function('saveClipTranscript', { input: { clip_id: id, text, revision }, access: writes }, saveTranscript)
  f.job(hearClip, serveHearing(f.settings), failHearing)
  f.function('writeClipDown', { input: { clip_id: id }, access: writes }, requestTranscript(f.settings))

  const preview = forPreview(f.settings)
  const writer = openWriter(f.settings)
  const asked = { clip_id: id, language: z.enum(languages) }
  f.function('generateClipChapters', { input: asked, access: preview(writes) }, writer.addChapters)
  f.function('summarizeClip', { input: asked, access: preview(writes) }, writer.summarize)
})
