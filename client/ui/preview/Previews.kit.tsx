import { useState } from 'react'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { ChoicePreview } from '#client/ui/preview/ChoicePreview.tsx'
import { CreationBrowserPreview } from '#client/ui/preview/CreationBrowserPreview.tsx'
import { NativePreviewFrame } from '#client/ui/preview/NativePreviewFrame.tsx'

export default function Previews() {
  const [size, setSize] = useState<'few' | 'many'>('few')
  const names = {
    few: say('A small team', 'یک تیم کوچک', 'Küçük bir ekip'),
    many: say('A company', 'یک شرکت', 'Bir şirket'),
  }
  return (
    <div className="grid w-[320px] gap-md">
      <SegmentedControl
        ariaLabel={say('Who works here?', 'چه کسانی اینجا کار می‌کنند؟', 'Burada kim çalışıyor?')}
        value={size}
        onValueChange={setSize}
        options={[
          { value: 'few', label: names.few },
          { value: 'many', label: names.many },
        ]}
      />
      <ChoicePreview previewKey={size} title={names[size]} description={say('Its rooms', 'اتاق‌های آن', 'Odaları')}>
        <NativePreviewFrame label={names[size]}>
          <div className="grid justify-items-start gap-xl p-lg">
            {Array.from({ length: size === 'few' ? 2 : 12 }, (_, at) => (
              <Badge key={at}>{say('Room', 'اتاق', 'Oda')}</Badge>
            ))}
          </div>
        </NativePreviewFrame>
      </ChoicePreview>
      <CreationBrowserPreview
        previewKey="house"
        breadcrumb={say('The house', 'خانه', 'Ev')}
        pages={[say('Garden', 'باغ', 'Bahçe'), say('Attic', 'اتاق زیرشیروانی', 'Tavan arası')].map(label => ({
          id: label,
          label,
          content: <p className="p-lg">{label}</p>,
        }))}
      />
    </div>
  )
}
