/*
 * Turns a visit noted in the journal into a task connected to a CRM record. The entry brings title
 * and notes; the person chooses the record and the task list, and may add a start and a place.
 * These choices are held as state here and feed one review tick. `save` builds the visit from
 * them, has the list's required fields added and sends it. Removing the entry from the journal is
 * left to the request, which gets it as a callback.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/market/copy.ts'
import { useReviewTick } from '#client/crm/market/useReviewTick.tsx'
import { saveFieldVisit } from '#client/crm/market/visits/data.ts'
import { CrmRecordPicker } from '#client/crm/records/shared/CrmRecordPicker.tsx'
import { type NotedVisit, visitJournal } from '#client/crm/visits/shared/visitJournal.ts'
import { TaskListField } from '#client/tasks/shared/TaskListField.tsx'
import { useRequiredFields } from '#client/tasks/shared/useRequiredFields.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import { LONGEST_MEETING } from '#common/meetings/longestMeeting.ts'

/**
 * Both ends count as within, and null never does: isWithin(-90, 90) is true, isWithin(90.5, 90) is
 * false.
 */
const isWithin = (value: number | null, most: number) => value !== null && Math.abs(value) <= most

/** Asks to which record a visit belongs, and where its task is to lie. */
export default function VisitReviewDialog({ entry, onClose }: { entry: NotedVisit; onClose: () => void }) {
  const t = useText()
  const { entryId: entry_id, title, capturedAt } = entry
  const { instant } = useCrmFormatters()
  // Notes that are blank after trimming are dropped, so the text does not begin with an empty
  // paragraph. The same string is shown in the dialog and sent, so what is reviewed is what is
  // saved.
  const notes = [entry.notes.trim(), t('Noted: {0}', instant(capturedAt))].filter(Boolean).join('\n\n')
  const request = useRequest('FIELD_VISIT', entry_id, () => visitJournal.remove(entry_id))
  const [record_id, setRecord] = useState('')
  const [list_id, setList] = useState('')
  // An empty date means no start at all. The time is only a proposal and goes out just when a day
  // is chosen.
  const [start, setStart] = useState<{ date: string; time: string }>({ date: '', time: '09:00' })
  // Null is an emptied field. It blocks saving once a day is chosen, as 0 would; without a day no
  // duration is sent, so it does not matter.
  const [minutes, setMinutes] = useState<number | null>(30)
  const [latitude, setLatitude] = useState<number | null>(null)
  const [longitude, setLongitude] = useState<number | null>(null)
  // A consent of its own, given the two coordinates so that it speaks for the place as entered.
  const [isIncluded, setIncluded] = useReview(latitude, longitude)
  const timezone = browserTimeZone()
  // Looked up at each render instead of being kept. If the chosen list is archived or gone in the
  // meantime, this turns undefined and saving is shut, although `list_id` is still set.
  const list = usePlaces().lists.find(({ id, is_archived }) => id === list_id && !is_archived)
  const addWithFields = useRequiredFields({ workspaceId: getActiveWorkspaceId(), listId: list?.id })
  // One coordinate already counts as a place. Latitude 35.7 alone makes `hasPlace` true and
  // `isPlaceWhole` false, so saving waits until the longitude is added or the latitude cleared.
  // The comparison is with null because 0 is a real coordinate.
  const hasPlace = latitude !== null || longitude !== null
  const isPlaceWhole = isWithin(latitude, 90) && isWithin(longitude, 180)
  // `start` goes in as the state object itself, which is replaced only by `setStart`. An object
  // built on this line would be a new one at each render.
  const [isReviewed, tick] = useReviewTick(record_id, list_id, start, minutes, latitude, longitude, isIncluded)

  async function save() {
    // Time and location are left out altogether when they are not set, since spreading '' or false
    // adds no keys. The form asks for a duration with each day and for both coordinates with each
    // place, so the fallbacks 30 and 0 are there to satisfy the number types.
    const visit = {
      entry_id,
      title,
      notes,
      record_id,
      list_id,
      ...(start.date && {
        time: { start_date: start.date, start_time: start.time, timezone, duration_minutes: minutes ?? 30 },
      }),
      ...(hasPlace && { location: { latitude: latitude ?? 0, longitude: longitude ?? 0 } }),
    }
    // One title goes in, so the first result is the one that counts. `[0]` binds before `await`:
    // the element is taken from the returned array and then awaited. The gathered fields are
    // spread last and would win over keys of the same name in `visit`.
    const saved = await addWithFields([title], (_, fields) =>
      request.send(saveFieldVisit, { ...visit, ...fields }, title),
    )[0]
    // If nothing came back, the form is told false.
    return !!saved
  }

  // Start and place may each be missing, but not half given. A day with an empty duration, a
  // latitude of 95 or a place whose own box is not ticked keeps the form from being saved, even
  // when record, list and review are in order.
  return (
    <FormDialog
      title={t('Review visit with current sources')}
      saveLabel={t('Create and connect task')}
      canSave={
        isReviewed && !!record_id && !!list && (!start.date || !!minutes) && (!hasPlace || (isPlaceWhole && isIncluded))
      }
      save={save}
      request={request}
      onClose={onClose}
      className="rd-dialog--long md:w-[560px]"
    >
      <div>
        <bdi className="font-medium">{title}</bdi>
        <p dir="auto" className="break-words whitespace-pre-line text-muted">
          {notes}
        </p>
      </div>
      <CrmRecordPicker
        value={record_id}
        onChange={setRecord}
        recordLabel={t('Current CRM record')}
        placeholder={t('Choose record')}
      />
      <TaskListField label={t('Native Task list')} list={list} onChange={setList} />
      <div className={start.date ? 'grid items-end gap-lg md:grid-cols-3' : undefined}>
        <DayField
          label={t('Visit start in this device timezone, optional')}
          value={start.date}
          onChange={date => setStart({ ...start, date })}
        />
        {start.date && (
          <>
            <TimeField
              label={t('Time of the visit')}
              hint={timezone}
              value={start.time}
              onChange={time => setStart({ ...start, time })}
            />
            <FormField label={t('Duration in minutes')}>
              <WholeNumberInput isField max={LONGEST_MEETING} value={minutes} onChange={setMinutes} />
            </FormField>
          </>
        )}
      </div>
      <div className="grid gap-lg md:grid-cols-2">
        <FormField
          label={t('Reviewed latitude, optional')}
          hint={hasPlace && t('A number from {0} to {1}', -90, 90)}
          error={latitude !== null && !isWithin(latitude, 90) ? t('A number from {0} to {1}', -90, 90) : undefined}
        >
          <NumberFieldInput
            className="rd-field"
            label={t('Reviewed latitude, optional')}
            placeholder=""
            value={latitude}
            onChange={setLatitude}
          />
        </FormField>
        <FormField
          label={t('Reviewed longitude, optional')}
          hint={hasPlace && t('A number from {0} to {1}', -180, 180)}
          error={longitude !== null && !isWithin(longitude, 180) ? t('A number from {0} to {1}', -180, 180) : undefined}
        >
          <NumberFieldInput
            className="rd-field"
            label={t('Reviewed longitude, optional')}
            placeholder=""
            value={longitude}
            onChange={setLongitude}
          />
        </FormField>
      </div>
      {hasPlace && (
        <Checkbox checked={isIncluded} onCheckedChange={setIncluded}>
          {t('Include this location in the original Task.')}
        </Checkbox>
      )}
      {tick}
    </FormDialog>
  )
}
