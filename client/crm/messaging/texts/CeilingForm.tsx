/*
 * Edits or adds a limit on what one sender line may send for one purpose within a span of days.
 * The form works with whole days, while the record holds two instants, so days are converted in
 * the user's time zone when the form opens and again when it is saved. What is typed lives in a
 * draft between the two. Saving sends the fields together with the id and revision of the ceiling
 * being edited, if there is one.
 */
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { usePurposeLabel } from '#client/crm/messaging/templates/usePurposeLabel.ts'
import { useText } from '#client/crm/messaging/texts/copy.ts'
import { saveCeiling } from '#client/crm/messaging/texts/data.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { MESSAGE_PURPOSES } from '#common/crm/messaging/templates/records.ts'
import { type CeilingUnit } from '#common/crm/messaging/texts/records.ts'

interface CeilingFormProps {
  panel: RecordOf<'SmsPanel'>
  /**
   * Missing for a new one; the defaults then come from the panel and from today.
   */
  current?: RecordOf<'SmsCeiling'>
  onClose: () => void
}

/** So many days a new one holds, unless somebody says more. */
const MONTH = 30

/** How much may leave from a line for one purpose, on all days from the first to the last. */
export default function CeilingForm({ panel, current, onClose }: CeilingFormProps) {
  const t = useText()
  const timeZone = useTimeZone()
  const purposeLabel = usePurposeLabel()
  // The day on which an instant falls in the time zone, after going back by so many milliseconds.
  // Without an instant it gives an empty text, which lets the defaults below take over through ||.
  const dayOf = (instant?: string, before = 0) =>
    instant ? clockIn(timeZone, new Date(Date.parse(instant) - before)).day : ''
  const today = useCrmToday()
  // The end is stored as the midnight after the last day, hence the 1: an end at 00:00 on the
  // 11th, less one millisecond, falls on the 10th. A new ceiling runs from today to 29 days later,
  // which makes 30 days with both ends counted. The sender line is filled in when exactly one is
  // allowed; otherwise it has to be chosen. The last argument names the draft after the ceiling,
  // or after the panel for a new one.
  const draft = useCrmDraft(
    'CRM_CONFIGURATION',
    {
      senderLine: current?.senderLine ?? (panel.allowedSenderLines.length === 1 ? panel.allowedSenderLines[0]! : ''),
      purpose: current?.purpose ?? ('SERVICE' as (typeof MESSAGE_PURPOSES)[number]),
      unit: current?.unit ?? ('SUBMISSION_ATTEMPTS' as CeilingUnit),
      ceiling: (current?.ceiling ?? null) as number | null,
      first: dayOf(current?.startsAt) || today,
      last: dayOf(current?.endsAt, 1) || addDays(today, MONTH - 1),
      enabled: current?.enabled ?? true,
      evidence: current?.evidence ?? '',
    },
    `CEILING ${current?.id ?? panel.id}`,
  )
  const { senderLine, purpose, unit, ceiling, first, last, enabled, evidence } = draft.fields
  function save() {
    // The revision is the one that was loaded with the record, not a fresh one. For a new ceiling
    // this is undefined, and spreading it below adds no keys.
    const known = current && { id: current.id, revision: current.revision }
    // The ceiling can be null in the draft; the ! relies on canSave, which holds saving back until
    // there is a number. The end is 00:00 of the day after the last one, so that the last day
    // counts in full: from the 1st to the 10th ends at midnight on the 11th. It has to mirror how
    // the draft reads its days, or the last day would shift each time somebody saves.
    const typed = {
      senderLine,
      purpose,
      unit,
      enabled,
      panel_id: panel.id,
      ceiling: ceiling!,
      startsAt: instantIn(timeZone, first, '00:00').toISOString(),
      endsAt: instantIn(timeZone, addDays(last, 1), '00:00').toISOString(),
      evidence: evidence.trim(),
    }
    return draft.request.send(saveCeiling, { ...known, ...typed }, panel.name)
  }
  // Saving needs a sender line, a reason that is more than spaces, and a ceiling other than 0,
  // which is as falsy as an empty field. Moving the first day past the last one takes the last day
  // along, so the span does not turn around: with the 5th to the 10th, choosing the 12th gives the
  // 12th for both. The marks around each sender line keep its characters from left to right inside
  // a right-to-left text.
  return (
    <DraftDialog
      title={current ? t('Edit ceiling') : t('Add a ceiling')}
      saveLabel={t('Save')}
      canSave={!!senderLine && !!ceiling && !!evidence.trim()}
      draft={draft}
      save={save}
      onClose={onClose}
    >
      <ChoiceField
        label={t('Sender line')}
        value={senderLine}
        onChange={line => draft.update('senderLine', line)}
        options={panel.senderLines.map(line => [line, `\u2066${line}\u2069`] as const)}
        placeholder={t('Choose a sender')}
      />
      <ChoiceField
        label={t('Message purpose')}
        value={purpose}
        onChange={next => draft.update('purpose', next)}
        options={MESSAGE_PURPOSES.map(each => [each, purposeLabel(each)] as const)}
      />
      <ChoiceField
        label={t('What is counted')}
        value={unit}
        onChange={next => draft.update('unit', next)}
        options={[
          ['SUBMISSION_ATTEMPTS', t('Messages that we hand over')],
          ['SMS_PARTS', t('Text messages that are made of them')],
        ]}
      />
      <FormField label={t('At most')}>
        <WholeNumberInput
          isField
          max={2_147_483_647}
          value={ceiling}
          onChange={next => draft.update('ceiling', next)}
        />
      </FormField>
      <div className="flex flex-wrap gap-md">
        <DayField
          required
          label={t('From this day')}
          value={first}
          onChange={day => draft.replace({ first: day, ...(day > last && { last: day }) })}
        />
        <DayField
          required
          label={t('To this day')}
          min={first}
          value={last}
          onChange={day => draft.update('last', day)}
        />
      </div>
      <FormField label={t('Reason')}>
        <Textarea
          rows={2}
          dir="auto"
          maxLength={4000}
          value={evidence}
          onChange={event => draft.update('evidence', event.target.value)}
        />
      </FormField>
      <Checkbox checked={enabled} onCheckedChange={on => draft.update('enabled', on)}>
        {t('This ceiling holds')}
      </Checkbox>
    </DraftDialog>
  )
}
