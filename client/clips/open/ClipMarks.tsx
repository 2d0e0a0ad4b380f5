import { type SubmitEvent, useState } from 'react'
import { useText } from '#client/clips/copy.ts'
import type { Clip } from '#client/clips/library/useLibrary.ts'
import { addClipAnnotation, addClipChapter, generateClipChapters, removeMark } from '#client/clips/open/data.ts'
import { useIsOrlekOffered } from '#client/core/access/useIsOrlekOffered.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { formatPlayTime } from '#client/core/text/formatPlayTime.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { readMoment } from '#common/clips/notes/readMoment.ts'

interface ClipMarksProps {
  kind: 'ScreenClipChapter' | 'ScreenClipAnnotation'
  clip: Clip
  /** Of which the assistant makes chapters. */
  transcript?: string
  onSeek: (seconds: number) => void
  getTime: () => number
}

/** The chapters of a clip, or the notes about its moments. Each leads there. */
export function ClipMarks({ kind, clip, transcript, onSeek, getTime }: ClipMarksProps) {
  const t = useText()
  const { language } = useLanguage()
  const email = useAuth().user?.email
  const isOrlekOffered = useIsOrlekOffered()
  const place = { workspace_id: clip.workspace_id ?? undefined }
  const options = { workspaceId: place.workspace_id, isWhole: true }
  const isChapters = kind === 'ScreenClipChapter'
  const personOf = usePersonOf(clip.workspace_id)
  const search = { query: { clip_id: clip.id }, limit: 200 }
  const chapters = useRecords('ScreenClipChapter', isChapters ? search : null, options)
  const notes = useRecords('ScreenClipAnnotation', isChapters ? null : search, options)
  const { error, reload } = isChapters ? chapters : notes
  const marks = [
    ...chapters.records.map(({ title, start_seconds, ...rest }) => ({ ...rest, text: title, seconds: start_seconds })),
    ...notes.records.map(({ body, at_seconds, ...rest }) => ({ ...rest, text: body, seconds: at_seconds })),
  ].toSorted((one, other) => one.seconds - other.seconds)
  const [typed, setTyped] = useState({ at: '', text: '' })
  const [isBusy, setIsBusy] = useState(false)

  async function add(event: SubmitEvent) {
    event.preventDefault()
    const text = typed.text.trim()
    // Who names no moment means the one that they see.
    const seconds = typed.at.trim() ? readMoment(typed.at) : Math.floor(getTime())
    if (!text || seconds === undefined || isBusy) return
    const ofClip = { clip_id: clip.id, ...place }
    setIsBusy(true)
    const isAdded = await attempt(
      (): Promise<unknown> =>
        isChapters
          ? addClipChapter({ ...ofClip, title: text, start_seconds: seconds, order: marks.length })
          : addClipAnnotation({ ...ofClip, body: text, at_seconds: seconds }),
      { failed: t('The change was not saved.') },
    )
    setIsBusy(false)
    if (isAdded) setTyped({ at: '', text: '' })
  }
  async function generate() {
    setIsBusy(true)
    await attempt(() => generateClipChapters({ clip_id: clip.id, language }), { failed: t('No chapters were made') })
    setIsBusy(false)
  }

  const title = isChapters ? t('Chapters') : t('Annotations')
  const hint = isChapters ? t('Chapter title') : t('Add a timestamped note')
  const isWrong = !!typed.at.trim() && readMoment(typed.at) === undefined
  return (
    <section aria-label={title}>
      <h3>{title}</h3>
      {error && !marks.length && <ErrorNotice error={error} onRetry={reload} />}
      {marks.length > 0 && (
        <ul className="clip-marks">
          {marks.map(({ id, text, seconds, created_by }) => (
            <li key={id}>
              <button type="button" onClick={() => onSeek(seconds)}>
                <time>{formatPlayTime(seconds, language)}</time>
                <span dir="auto">{text}</span>
                {!isChapters && (
                  <small className="text-muted">
                    <bdi>{personOf(created_by).name}</bdi>
                  </small>
                )}
              </button>
              {created_by === email && (
                <RiridaIconButton
                  label={t('Remove “{0}”', text)}
                  onClick={() =>
                    void attempt(() => removeMark(kind, id, place), { failed: t('The change was not saved.') })
                  }
                >
                  <RiridaClose size={14} />
                </RiridaIconButton>
              )}
            </li>
          ))}
        </ul>
      )}
      <form className="clip-mark-form" onSubmit={event => void add(event)}>
        <Input
          aria-label={t('Moment, such as 1:05')}
          aria-invalid={isWrong}
          placeholder={formatPlayTime(0, language)}
          inputMode="numeric"
          dir="ltr"
          maxLength={10}
          value={typed.at}
          onChange={({ target }) => setTyped({ ...typed, at: target.value })}
        />
        <Input
          aria-label={hint}
          placeholder={hint}
          maxLength={isChapters ? 300 : 10_000}
          value={typed.text}
          onChange={({ target }) => setTyped({ ...typed, text: target.value })}
        />
        <RiridaIconButton type="submit" label={t('Add')} disabled={!typed.text.trim() || isWrong || isBusy}>
          <RiridaPlus size={16} />
        </RiridaIconButton>
      </form>
      {isChapters && isOrlekOffered && (
        <Button
          variant="outline"
          size="sm"
          busy={isBusy}
          disabled={!transcript?.trim()}
          onClick={() => void generate()}
        >
          {t('Orlek chapters')}
        </Button>
      )}
    </section>
  )
}
