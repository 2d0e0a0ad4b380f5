import { type ClipFacts, clipRecordings } from '#client/clips/recorder/clipRecordings.tsx'
import { useText } from '#client/clips/recorder/copy.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { bytesOf, durationOf, type ShownRecording } from '#client/core/media/createRecordings.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { formatClipTime } from '#common/clips/formatClipTime.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** A recording that is no clip yet: it is on its way, or waits for the person to say what becomes of it. */
export function WaitingRecording({ recording }: { recording: ShownRecording<ClipFacts> }) {
  const t = useText()
  const { language } = useLanguage()
  const { confirmRemoval } = useRemovalConfirmation()
  const { id, facts, fileName, received, isLeft, problem, error } = recording
  const name = facts?.name ?? fileName
  const share = received / Math.max(1, bytesOf(recording))
  const needsPerson = isLeft || !!problem

  function say() {
    if (isLeft) return t('Not saved yet · {0}', formatClipTime(durationOf(recording), language))
    if (problem === 'too_large') return t('It is larger than a recording may be. Save a copy.')
    if (problem === 'sign_in') return t('Sign in again to save it.')
    if (problem === 'permission') return t('You can not add clips to this workspace any more. Save a copy.')
    if (problem) return t('The server does not take it. Save a copy, or try again.')
    if (error) return t('No connection. It goes on by itself.')
    return share < 1 ? t('Uploading {0}', formatNumber(share, language, { style: 'percent' })) : t('Almost there')
  }
  async function discard() {
    if (await confirmRemoval(name)) await clipRecordings.discard(id)
  }
  const copy = () =>
    attempt(async () => downloadBlob(await clipRecordings.copy(id), fileName), {
      failed: t('The copy could not be saved.'),
    })
  return (
    <section className="clip-recorder-waiting" aria-label={name}>
      <b className="truncate">{name}</b>
      <output>{say()}</output>
      {!needsPerson && <Progress value={Math.floor(share * 100)} aria-label={t('How much has arrived')} />}
      <footer>
        {isLeft && (
          <Button size="sm" onClick={() => clipRecordings.save(id)}>
            {t('Save')}
          </Button>
        )}
        {!isLeft && (!!problem || !!error) && (
          <Button size="sm" onClick={() => clipRecordings.retry(id)}>
            {t('Try again')}
          </Button>
        )}
        {(needsPerson || !!error) && (
          <Button size="sm" variant="outline" onClick={() => void copy()}>
            {t('Save a copy')}
          </Button>
        )}
        {(needsPerson || share < 1) && (
          <Button size="sm" variant="ghost" onClick={() => void discard()}>
            {t('Discard')}
          </Button>
        )}
      </footer>
    </section>
  )
}
