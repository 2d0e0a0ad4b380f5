import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useText } from '#client/tasks/links/review/copy.ts'
import { useWhyAlone } from '#client/tasks/shared/useWhyAlone.ts'
import { useAdmittance } from '#client/tasks/useAdmittance.ts'
import { BeforeAfterRow, ReviewDialog } from '#client/ui/feedback/ReviewDialog.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { PeopleOptionList } from '#client/ui/people/PeopleOptionList.tsx'
import { toProfiles } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import { normalizeEmail, normalizeEmails } from '#common/access/principals.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import type { ReminderField } from '#common/tasks/taskEditReminder.ts'

interface TaskReviewProps {
  fields: readonly ReminderField[]
  /** The task goes on being open, whatever the answer. */
  staysOpen?: boolean
  onDone: () => void
  onCancel: () => void
}

/** Stands for no status among the keys of the others, which are made of letters and digits. */
const NONE = '-'

/** Asks whether the status and the people of a task are still right. */
export function TaskReview({ fields, staysOpen, onDone, onCancel }: TaskReviewProps) {
  const t = useText()
  const { task, statuses, saveTaskPatch } = useTaskDetail()
  const { user } = useAuth()
  const admit = useAdmittance()
  const whyAlone = useWhyAlone()
  const { members } = useMemberDirectory(task.workspace_id ?? undefined)
  const current = normalizeEmails(task.assignee_emails)
  const shown = findStatusOption(statuses, task) ?? { value: task.status }
  // Only what the person chooses here: whatever colleagues change meanwhile shows, and stays.
  const [chosen, setChosen] = useState<string>()
  const [toggled, setToggled] = useState<Record<string, boolean>>({})
  const status = chosen ?? (shown.value || NONE)
  const added = Object.keys(toggled).filter(email => toggled[email] && !current.includes(email))
  const assignees = [...current.filter(email => toggled[email] !== false), ...added]
  const [progress, setProgress] = useState<'saving' | 'failed'>()
  const isSaving = progress === 'saving'

  async function save() {
    const patch = {
      ...(status !== (shown.value || NONE) && { status }),
      ...((added.length || assignees.length < current.length) && { assignee_emails: assignees }),
    }
    setProgress('saving')
    const others = added.filter(email => email !== normalizeEmail(user?.email))
    if (!(await admit(task, others, 'assigned'))) return setProgress(undefined)
    if (!Object.keys(patch).length || (await saveTaskPatch(patch, { base: { ...task } }))) onDone()
    else setProgress('failed')
  }

  const options = shown.value && !statuses.some(({ value }) => value === shown.value) ? [shown, ...statuses] : statuses
  const people = toProfiles(members)
  const nameOf = (email: string) => people.find(person => person.email === email)?.name ?? email
  return (
    <ReviewDialog
      open
      onOpenChange={() => isSaving || onCancel()}
      title={t(staysOpen ? 'Review task status' : 'Review before closing')}
      description={t(
        staysOpen
          ? 'Review the current status for this task.'
          : 'Your earlier edits are saved. Review these fields and make any changes you want before closing.',
      )}
      footer={
        <>
          <Button variant="ghost" disabled={isSaving} onClick={onCancel}>
            {t('Back to task')}
          </Button>
          {!staysOpen && (
            <Button variant="secondary" disabled={isSaving} onClick={onDone}>
              {t('Close without changes')}
            </Button>
          )}
          <Button busy={isSaving} onClick={save}>
            {t(isSaving ? 'Saving…' : staysOpen ? 'Save status' : 'Save and close')}
          </Button>
        </>
      }
    >
      {progress === 'failed' && <Notice tone="danger">{t('The changes could not be saved. Please try again.')}</Notice>}
      {fields.includes('status') && (
        <BeforeAfterRow
          before={
            <>
              <div className="type-caption text-muted">{t('Current status')}</div>
              {shown.value ? <StatusPill status={shown} /> : t('No status')}
            </>
          }
          after={
            <Select
              value={status}
              onValueChange={next => setChosen(next === shown.value ? undefined : next)}
              disabled={isSaving}
            >
              <SelectTrigger aria-label={t('Status')}>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {!shown.value && <SelectItem value={NONE}>{t('No status')}</SelectItem>}
                {options.map(option => (
                  <SelectItem key={option.value} value={option.value ?? ''}>
                    <StatusPill status={option} />
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          }
        />
      )}
      {fields.includes('assignees') && (
        <BeforeAfterRow
          before={
            <>
              <div className="type-caption text-muted">{t('Current assignees')}</div>
              <bdi>{current.map(nameOf).join(t(', ')) || t('Unassigned')}</bdi>
            </>
          }
          after={
            <PeopleOptionList
              variant="compact"
              profiles={people}
              selectedEmails={assignees}
              currentUserEmail={user?.email}
              whyAlone={whyAlone(task)}
              isOptionDisabled={() => isSaving}
              searchPlaceholder={t('Search assignees')}
              labels={{ noMatches: t('No matching people'), add: t('Add'), remove: t('Remove') }}
              onToggle={(email, isSelected) => setToggled(now => ({ ...now, [email]: isSelected }))}
            />
          }
        />
      )}
    </ReviewDialog>
  )
}
