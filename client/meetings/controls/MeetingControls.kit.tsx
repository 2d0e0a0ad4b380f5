import { useState } from 'react'
import { MeetLinkNotice } from '#client/meetings/controls/MeetLinkNotice.tsx'
import { MeetMetric } from '#client/meetings/controls/MeetMetric.tsx'
import { MeetPanelHead } from '#client/meetings/controls/MeetPanelHead.tsx'
import { MeetRecurrenceControl } from '#client/meetings/controls/MeetRecurrenceControl.tsx'
import { MeetSettingRow } from '#client/meetings/controls/MeetSettingRow.tsx'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { RiridaCalendar } from '#client/ui/icons/RiridaCalendar.ts'
import { RiridaDoor } from '#client/ui/icons/RiridaDoor.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { defaultMeetingRecurrence } from '#common/meetings/normalizeMeetingRecurrence.ts'

/** What a meeting is planned with. */
export default function MeetingControls() {
  const [date, setDate] = useState('2030-01-31')
  const [recurrence, setRecurrence] = useState(() => defaultMeetingRecurrence(date))
  const [isOn, setIsOn] = useState(true)
  const [isOpen, setIsOpen] = useState(false)
  return (
    <div className="grid gap-lg md:w-1/2">
      <MeetPanelHead
        icon={RiridaCalendar}
        eyebrow={say('Meet', 'جلسه‌ها', 'Toplantılar')}
        title={say('Plan a meeting', 'برنامه‌ریزی جلسه', 'Toplantı planla')}
      />
      <DayField label={say('Date', 'تاریخ', 'Tarih')} value={date} onChange={setDate} min="2030-01-10" required />
      <MeetRecurrenceControl date={date} value={recurrence} onChange={setRecurrence} />
      <MeetSettingRow
        icon={RiridaDoor}
        label={say('Waiting room', 'اتاق انتظار', 'Bekleme odası')}
        checked={isOn}
        onCheckedChange={setIsOn}
      />
      <MeetMetric
        icon={RiridaCalendar}
        label={say('Today', 'امروز', 'Bugün')}
        value="3"
        onClick={() => setIsOpen(true)}
      />
      <Button variant="outline" onClick={() => setIsOpen(true)}>
        {say('Meeting link', 'لینک جلسه', 'Toplantı bağlantısı')}
      </Button>
      {isOpen && (
        <MeetLinkNotice
          meeting={{ meeting_code: 'abc-defg-hij' }}
          onClose={() => setIsOpen(false)}
          onCopy={() => {}}
          onEnter={() => {}}
        />
      )}
    </div>
  )
}
