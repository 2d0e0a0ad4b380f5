import { useState } from 'react'
import { AutomationChoice } from '#client/automations/shared/AutomationChoice.tsx'
import { AutomationDateField } from '#client/automations/shared/AutomationDateField.tsx'
import { automationIcons } from '#client/automations/shared/automationIcons.ts'
import { AutomationLocationPicker } from '#client/automations/shared/AutomationLocationPicker.tsx'
import { AutomationPeoplePicker } from '#client/automations/shared/AutomationPeoplePicker.tsx'
import { AutomationSelect } from '#client/automations/shared/AutomationSelect.tsx'
import { openRuleEditor } from '#client/automations/shared/openRuleEditor.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

const sizes = () => [
  { value: 's', label: say('Small', 'کوچک', 'Küçük'), color: '#22C55E', groupLabel: say('Usual', 'معمول', 'Olağan') },
  { value: 'm', label: say('Medium', 'متوسط', 'Orta'), color: '#3B82F6', groupLabel: say('Usual', 'معمول', 'Olağan') },
  { value: 'l', label: say('Large', 'بزرگ', 'Büyük'), description: say('Takes a day', 'یک روز', 'Bir gün') },
  { value: 'x', label: say('Huge', 'غول‌آسا', 'Dev'), locked: say('Closed to you', 'بسته', 'Kapalı') },
]

/** What rules are written with, as a field of a form and as a word in a sentence. */
export default function Automations() {
  const { members } = useMemberDirectory()
  const [one, setOne] = useState('')
  const [several, setSeveral] = useState<string[]>(['s', 'm'])
  const [person, setPerson] = useState('')
  const [day, setDay] = useState('2027-03-21')
  const [list, setList] = useState<{ id: string; name: string }>()
  const workspaceId = getActiveWorkspaceId() ?? ''
  const size = say('Size', 'اندازه', 'Boyut')
  const row = (look: 'field' | 'word') => (
    <div className="flex flex-wrap items-center gap-md">
      <AutomationChoice
        look={look}
        label={size}
        placeholder={size}
        icons={automationIcons}
        value={one}
        options={sizes()}
        onChange={setOne}
      />
      <AutomationChoice look={look} label={size} value={several} options={sizes()} onChange={setSeveral} />
      <AutomationSelect look={look} label={size} placeholder={size} value={one} options={sizes()} onChange={setOne} />
      <AutomationPeoplePicker
        look={look}
        label={say('Person', 'شخص', 'Kişi')}
        members={members}
        value={person}
        onChange={setPerson}
      />
      <AutomationDateField look={look} label={say('Day', 'روز', 'Gün')} value={day} onChange={setDay} />
      <AutomationLocationPicker
        look={look}
        value={list?.id ?? ''}
        selectedLabel={list?.name}
        workspaceId={workspaceId}
        onSelect={({ listId, list }) => setList(listId ? { id: listId, name: list?.name ?? '' } : undefined)}
      />
    </div>
  )
  return (
    <div className="flex flex-col gap-lg">
      {row('field')}
      {row('word')}
      <Button variant="outline" className="w-fit" onClick={() => openRuleEditor({ workspaceId })}>
        {say('Write a rule', 'نوشتن قانون', 'Kural yaz')}
      </Button>
    </div>
  )
}
