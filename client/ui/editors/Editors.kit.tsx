import { useState } from 'react'
import { AddByName } from '#client/ui/editors/AddByName.tsx'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import type { DateRange } from '#client/ui/editors/dateRange.ts'
import DateRangePicker from '#client/ui/editors/DateRangePicker.tsx'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { NativeRichTextEditor } from '#client/ui/editors/NativeRichTextEditor.tsx'
import { NumberListInput } from '#client/ui/editors/NumberListInput.tsx'
import { TaskDurationInput } from '#client/ui/editors/TaskDurationInput.tsx'
import { TextInPlace } from '#client/ui/editors/TextInPlace.tsx'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { MoneyFieldInput } from '#client/ui/fields/MoneyFieldInput.tsx'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { RatingField } from '#client/ui/fields/RatingField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { ColorPicker } from '#client/ui/pickers/ColorPicker.tsx'
import RichText from '#client/ui/text/RichText.tsx'
import type { Money } from '#common/fields/fieldValues.ts'

/** What is changed where it stands. */
export default function Editors() {
  const [title, setTitle] = useState(say('Paint the boats', 'قایق‌ها را رنگ بزن', 'Tekneleri boya'))
  const [size, setSize] = useState('M')
  const [day, setDay] = useState<string | null>('2030-01-31')
  const [range, setRange] = useState<DateRange>({ start_date: '2030-01-28', due_date: '2030-01-31' })
  const [minutes, setMinutes] = useState<number | null>(90)
  const [time, setTime] = useState('17:45')
  const [days, setDays] = useState([1, 15])
  const [number, setNumber] = useState<number | null>(1200)
  const [money, setMoney] = useState<Money>({ amount: 1200, currency: 'EUR' })
  const [stars, setStars] = useState(3)
  const [color, setColor] = useState('#168cf2')
  const [letter, setLetter] = useState('')
  const [foreign, setForeign] = useState('')
  const [names, setNames] = useState<string[]>([])
  return (
    <div className="grid items-center gap-md md:w-1/2">
      <TextInPlace label={say('Title', 'عنوان', 'Başlık')} value={title} onSave={setTitle} />
      <div className="flex flex-wrap gap-sm">
        <ChoiceMenu
          value={size}
          options={['S', 'M', 'L'].map(value => ({ value, look: value }))}
          onChange={setSize}
          onClear={() => setSize('')}
        >
          <Button variant="outline">{size || '–'}</Button>
        </ChoiceMenu>
        <DayPicker label={say('Day', 'روز', 'Gün')} value={day} onChange={setDay}>
          <Button variant="outline">{day ?? '–'}</Button>
        </DayPicker>
        <DateRangePicker
          field="start_date"
          range={range}
          onChange={async patch => setRange(before => ({ ...before, ...patch }))}
        >
          <Button variant="outline">{`${range.start_date ?? ''} – ${range.due_date ?? ''}`}</Button>
        </DateRangePicker>
        <ColorPicker label={say('Color', 'رنگ', 'Renk')} color={color} onChange={setColor} />
      </div>
      <TimeField label={say('Departure', 'حرکت', 'Kalkış')} value={time} onChange={setTime} />
      <TaskDurationInput label={say('Effort', 'زمان', 'Süre')} value={minutes} onChange={setMinutes} />
      <NumberListInput label={say('Days of the month', 'روزهای ماه', 'Ayın günleri')} value={days} onChange={setDays} />
      <NumberFieldInput label={say('Number', 'عدد', 'Sayı')} value={number} onChange={setNumber} />
      <MoneyFieldInput label={say('Price', 'قیمت', 'Fiyat')} value={money} onChange={setMoney} />
      <RatingField label={say('Rating', 'امتیاز', 'Puan')} value={stars} onChange={setStars} />
      <AddByName
        label={say('New boat', 'قایق جدید', 'Yeni tekne')}
        add={async name => setNames(before => [...before, name])}
      />
      {names.map((name, at) => (
        <bdi key={at}>{name}</bdi>
      ))}
      <NativeRichTextEditor
        label={say('Letter', 'نامه', 'Mektup')}
        placeholder={say('Dear captain…', 'ناخدای گرامی…', 'Sayın kaptan…')}
        value={letter}
        onChange={setLetter}
      />
      <FormField label={say('HTML from elsewhere', 'HTML از جای دیگر', 'Başka yerden HTML')}>
        <Textarea rows={1} dir="ltr" value={foreign} onChange={event => setForeign(event.target.value)} />
      </FormField>
      <RichText html={foreign} role="note" aria-label={say('As it shows', 'به این شکل', 'Göründüğü gibi')} />
    </div>
  )
}
