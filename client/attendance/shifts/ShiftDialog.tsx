/*
 * Shows a form for one shift and sends it to the server as two instants. The asked day and email,
 * and the times of an earlier shift, only fill in the first values; after that the form keeps its
 * own state. Day, start and end stay plain texts in the person's time zone until saving, when they
 * are turned into UTC texts.
 */
import { useMemo, useState } from 'react'
import { useText } from '#client/attendance/copy.ts'
import { wellbeingApi } from '#client/attendance/shared/wellbeingApi.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { OrganizationMemberPicker } from '#client/ui/people/OrganizationMemberPicker.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

interface ShiftDialogProps {
  day: Day
  /** For whom it is, or an empty text. */
  email: string
  /** Another one with the times that are proposed. */
  like?: RecordOf<'EmployeeShift'>
  /** For whom the person may plan. */
  managed: readonly string[]
  onClose: () => void
}

/** Plans when somebody is to work. */
export function ShiftDialog({ like, managed, onClose, ...asked }: ShiftDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const timeZone = useTimeZone()
  const { members } = useMemberDirectory()
  const people = useMemo(() => {
    // Names sort by the rules of the reader's language, and numeric puts "Desk 2" before "Desk
    // 10".
    const { compare } = new Intl.Collator(language, { numeric: true })
    return findProfiles(members, managed).toSorted((one, other) => compare(personName(one), personName(other)))
  }, [members, managed, language])
  const [email, setEmail] = useState(asked.email)
  const [day, setDay] = useState(asked.day)
  // Only the clock time of the earlier shift is taken, not its day: 08:00 UTC becomes 09:00 in a
  // zone one hour ahead.
  const timeOf = (moment: string) => clockIn(timeZone, new Date(moment)).time
  const [start, setStart] = useState(like ? timeOf(like.starts_at) : '09:00')
  const [end, setEnd] = useState(like ? timeOf(like.ends_at) : '17:00')
  const [role, setRole] = useState('')
  const request = useRequest('SHIFT', email)
  // Clock texts with two-digit hours compare like times, so 22:00 to 06:00 runs over night. Equal
  // times do not count as a full day: canSave refuses them.
  const isOverNight = end < start
  function createShift() {
    // The email may match nobody in the list, and then no name is passed on with the request.
    const employee = people.find(person => person.email === email)
    // With 2030-01-10, 22:00 and 06:00, the start falls on the 10th and the end on the 11th. Each
    // is placed by its own day and clock time, so a change of the clocks in between makes the
    // shift an hour longer or shorter than it looks.
    return request.send(
      wellbeingApi.createEmployeeShift,
      {
        employeeEmail: email,
        startsAt: instantIn(timeZone, day, start).toISOString(),
        endsAt: instantIn(timeZone, isOverNight ? addDays(day, 1) : day, end).toISOString(),
        role: role.trim(),
      },
      employee && personName(employee),
    )
  }
  return (
    <FormDialog
      title={t('Plan a shift')}
      saveLabel={t('Plan')}
      canSave={!!email && !!day && start !== end}
      save={createShift}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Person')}>
        <OrganizationMemberPicker members={people} value={email} onChange={setEmail} label={t('Person')} />
      </FormField>
      <DayField label={t('Day')} value={day} onChange={setDay} required />
      <div className="grid grid-cols-2 gap-md">
        <TimeField label={t('Start time')} value={start} onChange={setStart} />
        <TimeField
          label={t('End time')}
          value={end}
          onChange={setEnd}
          isEnd
          error={start === end ? t('A shift ends after it starts.') : undefined}
          hint={isOverNight ? t('On the next day') : undefined}
        />
      </div>
      <FormField label={t('Role')}>
        <Input
          value={role}
          maxLength={100}
          placeholder={t('Reception')}
          onChange={event => setRole(event.target.value)}
        />
      </FormField>
    </FormDialog>
  )
}
