import { type ComponentProps, useState } from 'react'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { NavigationAvatar } from '#client/ui/people/NavigationAvatar.tsx'
import { OrganizationMemberPicker } from '#client/ui/people/OrganizationMemberPicker.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { WorkspaceSelect } from '#client/ui/people/WorkspaceSelect.tsx'

const people = () => [
  { email: 'sara@example.com', name: say('Sara Moradi', 'سارا مرادی', 'Sara Moradi') },
  { email: 'jonas@example.com', name: say('Jonas Weber', 'یوناس وبر', 'Jonas Weber') },
  { email: 'arman@example.com', name: say('Arman Keshavarz', 'آرمان کشاورز', 'Arman Keshavarz') },
  { email: 'elif@example.com', name: say('Elif Demir', 'الیف دمیر', 'Elif Demir') },
  { email: 'niloufar@example.com', name: say('Niloufar Rahimi', 'نیلوفر رحیمی', 'Niloufar Rahimi') },
  ...Array.from({ length: 2_000 }, (_, at) => ({
    email: `guest-${at}@example.com`,
    name: say(`Guest ${at}`, `مهمان ${at}`, `Konuk ${at}`),
  })),
]

function Picker({ members, ...props }: Partial<ComponentProps<typeof PeopleMultiPicker>>) {
  const [chosen, setChosen] = useState(props.selectedEmails ?? [])
  return (
    <PeopleMultiPicker
      members={members}
      currentUserEmail="sara@example.com"
      onClear={emails => setChosen(chosen => chosen.filter(email => !emails.includes(email)))}
      onToggle={(email, isSelected) =>
        setChosen(emails => (isSelected ? [...emails, email] : emails.filter(other => other !== email)))
      }
      {...props}
      selectedEmails={chosen}
    />
  )
}

const workspaces = [
  { id: 'quay', name: 'Blue Quay' },
  { id: 'harbour', name: 'North Harbour' },
]

export default function People() {
  const [workspace, setWorkspace] = useState('quay')
  const [head, setHead] = useState('')
  const [team, setTeam] = useState('crew')
  const [members] = useState(people)
  const [sara = {}, jonas = {}, arman = {}] = members as { name?: string }[]
  return (
    <>
      <div className="flex flex-wrap items-center gap-lg">
        <NavigationAvatar label={sara.name} presence="online" size={40} />
        <NavigationAvatar label={jonas.name} />
        <NavigationAvatar label={arman.name} presence="leave" size={40} />
        <NavigationAvatar label={arman.name} presence="" />
      </div>
      <div className="flex flex-wrap items-center gap-lg">
        <Picker members={members} ariaLabel={say('Followers', 'دنبال‌کنندگان', 'Takipçiler')} />
        <Picker
          members={members}
          ariaLabel={say('Assignees', 'مسئولان', 'Atananlar')}
          selectedEmails={['sara@example.com', 'jonas@example.com', 'arman@example.com', 'gone@example.com']}
          protectedEmails={['sara@example.com']}
          primaryEmails={['elif@example.com']}
        />
        <Picker
          members={members}
          disabled
          ariaLabel={say('Locked', 'قفل', 'Kilitli')}
          selectedEmails={['elif@example.com']}
        />
      </div>
      <div className="grid gap-lg md:grid-cols-2">
        <WorkspaceSelect
          value={workspace}
          onValueChange={setWorkspace}
          workspaces={workspaces}
          action={{
            icon: <RiridaPlus size={16} />,
            label: say('New workspace', 'ورکاسپیس جدید', 'Yeni çalışma alanı'),
            onSelect: () => setWorkspace(''),
          }}
        />
        <WorkspaceSelect value="" onValueChange={setWorkspace} />
        <OrganizationMemberPicker
          members={members}
          value={head}
          onChange={setHead}
          label={say('Head of the crew', 'سرپرست گروه', 'Ekip lideri')}
        />
        <Picker
          members={members}
          fitTrigger
          clearInMenu
          showSelectedNames
          ariaLabel={say('People or a team', 'افراد یا یک تیم', 'Kişiler veya bir ekip')}
          teamBrowser={{
            teams: [
              { id: 'crew', name: say('Crew', 'خدمه', 'Mürettebat'), memberEmails: ['elif@example.com'] },
              { id: 'office', name: say('Office', 'دفتر', 'Ofis'), memberEmails: ['jonas@example.com'] },
            ],
            selectedId: team,
            onSelect: setTeam,
            backLabel: say('All teams', 'همه تیم‌ها', 'Tüm ekipler'),
            assignLabel: name => say(`Choose ${name}`, `انتخاب ${name}`, `${name} seç`),
            browseLabel: name => say(`People of ${name}`, `افراد ${name}`, `${name} kişileri`),
            unavailableLabel: say('The team is gone', 'این تیم دیگر نیست', 'Ekip artık yok'),
          }}
        />
      </div>
    </>
  )
}
