import { useRef, useState } from 'react'
import { useText } from '#client/assistant/settings/copy.ts'
import { meetingPreparation, preparationMeetings, updateMeetingPreparation } from '#client/assistant/settings/data.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { draftKey, readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { MeetingPreparation } from '#common/assistant/settings/functions.ts'

type Action = 'save_private' | 'generate' | 'approve_brief'

interface Texts {
  privateInstructions: string
  privateNotes: string
  brief: string
}
const textsOf = ({ preparation: { privateInstructions, privateNotes, brief } }: MeetingPreparation): Texts => ({
  privateInstructions,
  privateNotes,
  brief,
})

const draftOf = (meetingId: string) => draftKey('meeting-preparation', meetingId)

/** What somebody has typed for a meeting and not saved, as they left it. */
function readTyped(meetingId: string): Partial<Texts> {
  try {
    return JSON.parse(readDraft(draftOf(meetingId)) || '{}') as Partial<Texts>
  } catch {
    return {}
  }
}

/** What somebody prepares for a meeting: for themselves, and what the assistant may say there. */
export function MeetingPreparationPanel() {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const meetings = useAnswer(() => preparationMeetings({ workspace_id: getActiveWorkspaceId()! }))
  const [meetingId, setMeetingId] = useState('')
  const chosen = useRef('')
  const [prepared, setPrepared] = useState<MeetingPreparation>()
  const [texts, setTexts] = useState<Texts>()
  const [busy, setBusy] = useState<Action>()
  /** What was asked for last: how it went stands beside its button. */
  const [asked, setAsked] = useState<Action>()
  const [notice, setNotice] = useState('')
  const [problem, setProblem] = useState('')

  function show(preparation: MeetingPreparation, typed: Partial<Texts> = {}) {
    setPrepared(preparation)
    setTexts({ ...textsOf(preparation), ...typed })
  }

  async function choose(meeting_id: string) {
    setMeetingId((chosen.current = meeting_id))
    setPrepared(undefined)
    setNotice('')
    setProblem('')
    try {
      const preparation = await meetingPreparation({ workspace_id: getActiveWorkspaceId()!, meeting_id })
      if (chosen.current === meeting_id) show(preparation, readTyped(meeting_id))
    } catch (error) {
      if (chosen.current === meeting_id) setProblem(requestErrorText(error, language, t('Could not load preparation.')))
    }
  }

  async function run(action: Action) {
    setAsked(action)
    setBusy(action)
    setNotice('')
    setProblem('')
    try {
      const answer = await updateMeetingPreparation({
        workspace_id: getActiveWorkspaceId()!,
        meeting_id: meetingId,
        action,
        ...texts,
        confirm: action === 'approve_brief',
        language,
        __timeoutMs: 120_000,
      })
      removeDraft(draftOf(meetingId))
      show(answer)
      setNotice(
        action === 'approve_brief' ? t('This brief is approved for use in the meeting.') : t('Saved privately.'),
      )
    } catch (error) {
      setProblem(requestErrorText(error, language, t('Could not prepare the meeting.')))
    }
    setBusy(undefined)
  }

  const isBusy = !!busy
  const field = (name: keyof Texts) => ({
    'data-saved': true, // as a draft
    value: texts?.[name] ?? '',
    readOnly: isBusy, // the answer would take the place of what is typed meanwhile
    onChange: ({ target }: { target: { value: string } }) => {
      setTexts(known => known && { ...known, [name]: target.value })
      writeDraft(draftOf(meetingId), JSON.stringify({ ...readTyped(meetingId), [name]: target.value }))
      setNotice('')
    },
  })
  const action = (name: Action) => ({
    type: 'button' as const,
    busy: busy === name,
    disabled: isBusy && busy !== name,
    onClick: () => void run(name),
  })
  const isApproved = !!texts?.brief.trim() && texts.brief.trim() === prepared?.preparation.approvedBriefing
  const outcome = (
    <>
      {problem && <Notice tone="danger">{problem}</Notice>}
      {notice && <output>{notice}</output>}
    </>
  )
  return (
    <>
      {!!meetings.error && (
        <Notice tone="danger" onRetry={meetings.reload}>
          {t('Could not load meetings.')}
        </Notice>
      )}
      {meetings.answer?.length === 0 ? (
        <p className="text-muted">{t('You have no meetings ahead.')}</p>
      ) : (
        <FormField label={t('Meeting')}>
          <Select value={meetingId} onValueChange={choose} disabled={isBusy || !meetings.answer}>
            <SelectTrigger aria-label={t('Preparation meeting')}>
              <SelectValue placeholder={t('Choose a meeting')} />
            </SelectTrigger>
            <SelectContent>
              {meetings.answer?.map(({ id, title, start_at }) => (
                <SelectItem key={id} value={id}>
                  <bdi>{title}</bdi>
                  {start_at && (
                    <>
                      {' · '}
                      <bdi>{formatDate(start_at, { dateStyle: 'medium', timeStyle: 'short' })}</bdi>
                    </>
                  )}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
      )}
      {meetingId && !prepared && !problem && <WaitingRows className="h-row" />}
      {prepared && texts && (
        <>
          <FormField label={t('Private instructions for my report')}>
            <Textarea
              aria-label={t('Private meeting instructions')}
              maxLength={20_000}
              {...field('privateInstructions')}
            />
          </FormField>
          <div className="flex flex-wrap gap-sm">
            <Button {...action('generate')}>{t('Prepare agenda and private briefing')}</Button>
            <Button variant="secondary" {...action('save_private')}>
              {t('Save privately')}
            </Button>
          </div>
          {asked !== 'approve_brief' && outcome}
          <FormField label={t('Private preparation and proposed agenda')}>
            <Textarea
              rows={9}
              aria-label={t('Private meeting preparation')}
              maxLength={40_000}
              {...field('privateNotes')}
            />
          </FormField>
          <FormField
            className="mt-lg"
            label={t('Brief the assistant may share in the meeting')}
            hint={t(
              'Only this approved text is supplied to the meeting conversation. Private preparation and instructions stay separate.',
            )}
          >
            <Textarea rows={5} aria-label={t('Shareable meeting brief')} maxLength={20_000} {...field('brief')} />
          </FormField>
          <div className="flex flex-wrap items-center gap-md">
            <Button variant="secondary" {...action('approve_brief')}>
              {t('Approve this brief for the meeting')}
            </Button>
            {isApproved && <span className="text-muted">{t('Approved')}</span>}
          </div>
        </>
      )}
      {(!prepared || asked === 'approve_brief') && outcome}
    </>
  )
}
