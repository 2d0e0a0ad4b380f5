import { useState } from 'react'
import { ProposalCard } from '#client/assistant/conversation/ProposalCard.tsx'
import { useText } from '#client/assistant/meetings/copy.ts'
import { proposeMeetingFollowUp } from '#client/assistant/meetings/data.ts'
import {
  type FollowUpMessage,
  type FollowUpRow,
  followUpsOf,
  rowsOf,
  summaryMessage,
} from '#client/assistant/meetings/followUps.ts'
import { meetingPreparation } from '#client/assistant/settings/data.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { MeetingReport } from '#common/assistant/meetings/meetingReport.ts'
import type { AssistantProposal } from '#common/assistant/runs.ts'
import type { MeetingPreparation } from '#common/assistant/settings/functions.ts'

const LONGEST_MESSAGE = 10_000

const bringIntoView = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest', behavior: 'smooth' })

interface MeetingFollowUpDraftsProps {
  jobId: string
  meetingId: string
  result: MeetingReport
}

/** Makes tasks of what a report found, and tells others. Nothing of it happens before the person has confirmed it. */
export function MeetingFollowUpDrafts({ jobId, meetingId, result }: MeetingFollowUpDraftsProps) {
  const t = useText()
  const { language } = useLanguage()
  const [rows, setRows] = useState(() => rowsOf(result))
  const [message, setMessage] = useState<FollowUpMessage>({ text: '', channelId: '' })
  const [places, setPlaces] = useState<Pick<MeetingPreparation, 'lists' | 'channels'>>()
  const [proposal, setProposal] = useState<AssistantProposal>()
  const [isComplete, setIsComplete] = useState(false)
  const [busy, setBusy] = useState<'places' | 'proposal'>()
  const [problem, setProblem] = useState('')
  const followUps = followUpsOf(rows, message)

  /** Shows what has failed, and keeps all that was typed. */
  async function run(what: typeof busy, work: () => Promise<void>, failed: string) {
    setBusy(what)
    setProblem('')
    await work().catch((error: unknown) => setProblem(requestErrorText(error, language, failed)))
    setBusy(undefined)
  }
  const findPlaces = async () =>
    setPlaces(await meetingPreparation({ workspace_id: getActiveWorkspaceId()!, meeting_id: meetingId, __fresh: true }))
  const review = async () => setProposal((await proposeMeetingFollowUp({ jobId, ...followUps! })).proposal)

  function finish({ status }: AssistantProposal) {
    if (status !== 'COMPLETED') return
    // What is done is not proposed again with whatever comes next.
    setProposal(undefined)
    setRows(known => known.map(row => ({ ...row, isSelected: false, isMade: row.isMade || row.isSelected })))
    setMessage({ text: '', channelId: '' })
    setIsComplete(true)
  }
  function changeRow(at: number, change: Partial<FollowUpRow>) {
    setProposal(undefined)
    setIsComplete(false)
    setRows(known => known.with(at, { ...known[at]!, ...change }))
  }
  function changeMessage(change: Partial<FollowUpMessage>) {
    setProposal(undefined)
    setMessage(known => ({ ...known, ...change }))
  }
  const named = (places: readonly { id: string; name: string }[]) =>
    places.map(({ id, name }) => [id, name] as [string, string])
  return (
    <section aria-label={t('Follow-ups')} className="flex flex-col gap-md">
      <Button
        type="button"
        variant="secondary"
        size="sm"
        className="self-start"
        busy={busy === 'places'}
        disabled={busy === 'proposal'}
        onClick={() => void run('places', findPlaces, t('Could not load follow-up destinations.'))}
      >
        {t('Draft follow-ups')}
      </Button>
      {places && (
        <fieldset disabled={!!busy} className="flex flex-col gap-md">
          <p className="text-muted">
            {t(
              'Choose destinations and owners. Tasks and messages are created only after your review and confirmation.',
            )}
          </p>
          {rows.map(({ title, dueDate, assignees, listId, isSelected, isMade }, at) => (
            <div key={at} className="flex flex-col gap-md">
              <Checkbox checked={isSelected} onCheckedChange={isSelected => changeRow(at, { isSelected })}>
                <bdi>{result.actionItems![at]!.title}</bdi>{' '}
                {isMade && <small className="text-muted">{t('Task created')}</small>}
              </Checkbox>
              {isSelected && (
                <div className="grid gap-md md:grid-cols-2">
                  <FormField label={t('Task title')}>
                    <Input dir="auto" value={title} onChange={event => changeRow(at, { title: event.target.value })} />
                  </FormField>
                  <ChoiceField
                    label={t('Destination list')}
                    placeholder={places.lists.length ? t('Choose a list') : t('No accessible items.')}
                    value={listId}
                    onChange={listId => changeRow(at, { listId })}
                    options={named(places.lists)}
                  />
                  <FormField label={t('Assignee emails, comma separated')}>
                    <Input
                      dir="ltr"
                      value={assignees}
                      onChange={event => changeRow(at, { assignees: event.target.value })}
                    />
                  </FormField>
                  <DayField label={t('Due date')} value={dueDate} onChange={dueDate => changeRow(at, { dueDate })} />
                </div>
              )}
            </div>
          ))}
          <FormField label={t('Optional follow-up message')}>
            <Textarea
              rows={5}
              maxLength={LONGEST_MESSAGE}
              value={message.text}
              onChange={event => changeMessage({ text: event.target.value })}
            />
          </FormField>
          <Button
            type="button"
            variant="secondary"
            size="sm"
            className="self-start"
            onClick={() => changeMessage({ text: summaryMessage(result).slice(0, LONGEST_MESSAGE) })}
          >
            {t('Draft summary message')}
          </Button>
          {message.text.trim() && (
            <ChoiceField
              label={t('Destination channel')}
              placeholder={places.channels.length ? t('Choose a channel') : t('No accessible items.')}
              value={message.channelId}
              onChange={channelId => changeMessage({ channelId })}
              options={named(places.channels)}
            />
          )}
          <Button
            type="button"
            className="self-start"
            busy={busy === 'proposal'}
            disabled={!followUps || isComplete}
            onClick={() => void run('proposal', review, t('Could not prepare follow-ups.'))}
          >
            {t('Review selected actions')}
          </Button>
        </fieldset>
      )}
      {problem && <Notice tone="danger">{problem}</Notice>}
      {proposal && (
        <div ref={bringIntoView}>
          <ProposalCard
            key={proposal.id}
            id={proposal.id}
            workspaceId={getActiveWorkspaceId()!}
            known={proposal}
            title={t('Ready for confirmation')}
            confirmLabel={t('Confirm and perform these actions')}
            onConfirmed={finish}
          />
        </div>
      )}
      {isComplete && <Notice tone="success">{t('The confirmed follow-ups are complete.')}</Notice>}
    </section>
  )
}
