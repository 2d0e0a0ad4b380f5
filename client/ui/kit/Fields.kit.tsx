import { useState } from 'react'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectTrigger,
  SelectValue,
} from '#client/ui/kit/Select.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

export default function Fields() {
  const [color, setColor] = useState('orange')
  return (
    <div className="grid items-start gap-x-xl gap-y-lg md:grid-cols-3">
      <FormField label={say('Task name', 'نام تسک', 'Görev adı')}>
        <Input placeholder={say('What needs doing?', 'چه کاری باید انجام شود؟', 'Ne yapılacak?')} />
      </FormField>
      <FormField
        label={say('Email', 'ایمیل', 'E-posta')}
        hint={say('Nobody else sees it.', 'کسی دیگر آن را نمی‌بیند.', 'Başka kimse görmez.')}
      >
        <Input type="email" defaultValue="sara@bluequay.example" />
      </FormField>
      <FormField
        label={say('Folder colour', 'رنگ پوشه', 'Klasör rengi')}
        error={
          /^#[\da-f]{6}$/i.test(color)
            ? undefined
            : say(
                'Use a HEX color like #f97316.',
                'از رنگ HEX مثل ‎#f97316 استفاده کنید.',
                '#f97316 gibi bir HEX renk kullanın.',
              )
        }
      >
        <Input dir="ltr" value={color} onChange={event => setColor(event.target.value)} />
      </FormField>
      <FormField label={say('Status', 'وضعیت', 'Durum')}>
        <StatusSelect defaultValue="progress" />
      </FormField>
      <FormField label={say('Assignee', 'مسئول', 'Atanan')}>
        <StatusSelect />
      </FormField>
      <FormField label={say('Workspace', 'ورکاسپیس', 'Çalışma alanı')}>
        <Input disabled value={say('Blue Quay', 'اسکلهٔ آبی', 'Mavi Rıhtım')} />
      </FormField>
      <RiridaSearchInput
        aria-label={say('Search apps', 'جستجوی برنامه‌ها', 'Uygulama ara')}
        placeholder={say('Search apps', 'جستجوی برنامه‌ها', 'Uygulama ara')}
      />
      <FormField label={say('Description', 'توضیحات', 'Açıklama')} className="md:col-span-2">
        <Textarea
          rows={2}
          defaultValue={say(
            'The next boat arrives at 18:40.',
            'قایق بعدی ساعت ۱۸:۴۰ می‌رسد.',
            'Sonraki vapur 18:40’ta geliyor.',
          )}
        />
      </FormField>
    </div>
  )
}

function StatusSelect({ defaultValue }: { defaultValue?: string }) {
  return (
    <Select defaultValue={defaultValue}>
      <SelectTrigger>
        <SelectValue placeholder={say('Select an option', 'یک گزینه را انتخاب کنید', 'Bir seçenek seçin')} />
      </SelectTrigger>
      <SelectContent>
        <SelectGroup>
          <SelectLabel>{say('Open', 'باز', 'Açık')}</SelectLabel>
          <SelectItem value="todo">{say('To do', 'برای انجام', 'Yapılacak')}</SelectItem>
          <SelectItem value="progress">{say('In progress', 'در حال انجام', 'Devam ediyor')}</SelectItem>
        </SelectGroup>
        <SelectItem value="done" disabled>
          {say('Done', 'انجام‌شده', 'Tamamlandı')}
        </SelectItem>
      </SelectContent>
    </Select>
  )
}
