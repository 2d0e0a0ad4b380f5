import { useState } from 'react'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { InteractionIcon } from '#client/ui/icons/entities/InteractionIcon.tsx'
import { WorkspaceIdentity } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'

const port = { name: 'Blue Quay', id: 'port' }

export default function Icons() {
  const [icons, setIcons] = useState<Readonly<Record<string, RiridaIcon>>>()
  const showAll = async () => setIcons((await import('#client/ui/icons/registry/namedIcons.ts')).NAMED_ICONS)
  const entities = [
    { type: 'SPACE', entity: { color: '#3B82F6' } },
    { type: 'SPACE', entity: { icon: 'Palette', color: '#EC4899' } },
    { type: 'FOLDER', entity: {} },
    { type: 'FOLDER', entity: { color: '#14B8A6' }, expanded: true },
    { type: 'LIST', entity: {} },
    { type: 'LIST', entity: { list_type: 'form', color: '#22C55E' } },
    { type: 'CHANNEL', entity: {} },
    { type: 'CHANNEL', entity: { id: 'abc', name: say('Night crew', 'گروه شب', 'Gece ekibi') }, conversation: true },
    { type: 'CHANNEL', entity: { id: 'gates', icon: '⚓', name: 'gates' }, conversation: true },
    { type: 'CHANNEL', entity: { icon: 'Rocket', icon_background_color: '#2F6FC4' }, conversation: true },
    { type: 'CHANNEL', entity: { id: 'section', is_subject: true }, conversation: true },
  ] as const
  return (
    <>
      <div className="flex flex-wrap items-center gap-lg">
        {entities.map((look, at) => (
          <EntityIcon key={at} size={24} {...look} />
        ))}
        <InteractionIcon interaction={{ sender_workspace: port, receiver_workspace: { name: 'Old Harbour' } }} />
        <InteractionIcon interaction={{ icon: 'Handshake' }} />
        <WorkspaceIdentity workspace={port} detail={say('8 members', '۸ عضو', '8 üye')} />
      </div>
      {icons ? (
        <AllIcons icons={icons} />
      ) : (
        <Button variant="outline" className="justify-self-start" onClick={() => void showAll()}>
          {say('Show all icons', 'نمایش همه آیکن‌ها', 'Tüm simgeleri göster')}
        </Button>
      )}
    </>
  )
}

/** At the sizes in which they are used: one hand must have drawn them. */
const AllIcons = ({ icons }: { icons: Readonly<Record<string, RiridaIcon>> }) => (
  <div className="grid grid-cols-[repeat(auto-fill,minmax(88px,1fr))] gap-x-sm gap-y-lg [--ririda-icon-accent:var(--rd-primary)]">
    {Object.entries(icons).map(([name, Icon]) => (
      <figure key={name} className="grid justify-items-center gap-xs overflow-hidden">
        <span className="flex items-center gap-xs">
          <Icon size={24} />
          <Icon size={20} />
          <Icon size={16} />
        </span>
        <figcaption className="max-w-full truncate type-caption text-muted">{name.replace('Ririda', '')}</figcaption>
      </figure>
    ))}
  </div>
)
