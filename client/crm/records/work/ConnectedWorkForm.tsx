/*
 * Shows one form for both kinds of work, on top of the draft that useNewWork keeps. The kind in
 * the draft decides which fields show, and the control that changes it is there only for people
 * who may manage meetings. On submit, work.make builds the request from the fields and hands it to
 * a callback, which sends it through draft.run. Only if that made something is onMade called.
 */
import type { SubmitEvent } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/crm/records/work/copy.ts'
import { createConnectedWork } from '#client/crm/records/work/data.ts'
import { FilesField } from '#client/crm/records/work/FilesField.tsx'
import { SourceMeeting } from '#client/crm/records/work/SourceMeeting.tsx'
import { useNewWork } from '#client/crm/records/work/useNewWork.tsx'
import { DescriptionField, PeopleField, TaskFields, TitleField } from '#client/crm/records/work/WorkFields.tsx'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { AppSegmentedControl } from '#client/ui/kit/AppSegmentedControl.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { DraftFooter } from '#client/ui/requests/DraftFooter.tsx'
import type { NewWork } from '#common/crm/records/work/functions.ts'
import { LONGEST_WORK } from '#common/crm/records/work/longestWork.ts'

export interface ConnectedWorkFormProps {
  record_id: string
  /**
   * Called after a successful creation only; a dialog around the form can close on it.
   */
  onMade: () => void
  /** What it begins with, if that is no task. */
  kind?: NewWork['kind']
}

/** Makes a task or a meeting that belongs to a record, with all that can be said of it. */
export default function ConnectedWorkForm({ record_id, onMade, kind: first }: ConnectedWorkFormProps) {
  const t = useText()
  // Decides only whether the switch between kinds is shown. Without it, the form keeps to the kind
  // that is in the draft.
  const canMeet = useWorkspaceAccess().may('meet.manage')
  // The subject ends in the kind that was asked for, or in "work" if none was, so a form opened
  // for a meeting has another subject than the general form of the same record. It does not change
  // when the person switches the kind later.
  const work = useNewWork(record_id, `${record_id} ${first ?? 'work'}`, { kind: first ?? 'Task' })
  const { draft, timezone, isTooLate, canSave } = work
  const { fields, update, replace } = draft
  const { kind } = fields
  // Read from the draft and not from the prop, as the prop only says what the form begins with.
  const isMeeting = kind === 'Meeting'

  async function submit(event: SubmitEvent) {
    // Otherwise the browser would submit the form itself and leave the page.
    event.preventDefault()
    // Enter in a field submits as well, so the conditions are checked here and do not rest on the
    // state of the save button.
    if (!canSave || draft.isLocked) return
    // make gives false if nothing came of it. The form then stays as it is, with what was typed.
    if (await work.make(made => draft.run(createConnectedWork, made, fields.title))) onMade()
  }
  return (
    <form noValidate className="flex flex-col gap-lg pt-md" onSubmit={event => void submit(event)}>
      <fieldset disabled={draft.isLocked} className="grid gap-lg md:grid-cols-2">
        {canMeet && (
          <AppSegmentedControl<NewWork['kind']>
            ariaLabel={t('Work type')}
            className="justify-self-start md:col-span-2"
            value={kind}
            // What follows from a meeting is a task.
            onValueChange={kind => replace({ kind, meeting: null, approved: false })}
            options={[
              { value: 'Task', label: t('Task') },
              { value: 'Meeting', label: t('Meeting') },
            ]}
          />
        )}
        {isMeeting ? (
          <>
            <TitleField label={t('Title')} draft={draft} />
            <PeopleField label={t('Invited attendees')} draft={draft} />
          </>
        ) : (
          <TaskFields work={work} />
        )}
        <div className="grid gap-lg md:col-span-2 md:grid-cols-3">
          <DayField
            label={t('Start date')}
            hint={isMeeting ? undefined : t('It then stands in the calendar, too.')}
            value={fields.start_date}
            onChange={day => update('start_date', day)}
          />
          {(isMeeting || fields.start_date) && (
            <>
              <TimeField
                label={t('Start time')}
                hint={timezone}
                error={isTooLate ? t('This time has passed.') : undefined}
                value={fields.start_time}
                onChange={time => update('start_time', time)}
              />
              <FormField label={t('Duration; minutes')}>
                <WholeNumberInput
                  isField
                  max={LONGEST_WORK[kind]}
                  value={fields.duration_minutes}
                  onChange={minutes => update('duration_minutes', minutes)}
                />
              </FormField>
            </>
          )}
        </div>
        {isMeeting && <DescriptionField label={t('Description or agenda')} draft={draft} />}
        <FilesField
          hint={
            isMeeting
              ? t('Files are connected with their original permissions.')
              : t(
                  'Files are connected with their original permissions. To upload a new attachment, open the original Task after creation.',
                )
          }
          files={fields.files}
          onChange={files => update('files', files)}
        />
        {!isMeeting && <SourceMeeting fields={fields} onChange={replace} />}
      </fieldset>
      <DraftFooter
        draft={draft}
        canSave={canSave}
        saveLabel={isMeeting ? t('Create meeting and invitations') : t('Create and connect Task')}
      />
    </form>
  )
}
