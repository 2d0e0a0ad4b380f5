import { type SubmitEvent, useState } from 'react'
import { useText } from '#client/interactions/work/copy.ts'
import { createContainer } from '#client/interactions/work/data.ts'
import { ParentSelect } from '#client/interactions/work/ParentSelect.tsx'
import type { SharedWorkState } from '#client/interactions/work/useSharedWork.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { Interaction } from '#common/interactions/functions.ts'
import type { ContainerType } from '#common/interactions/work/containers.ts'

interface NewContainerProps {
  interaction: Interaction
  workspaceId: string
  state: SharedWorkState
}

/** Adds a folder or a list to the shared space. It is ready for the next one at once. */
export function NewContainer({ interaction, workspaceId, state }: NewContainerProps) {
  const t = useText()
  const [name, setName] = useState('')
  const [type, setType] = useState<ContainerType>('LIST')
  const [parent, setParent] = useState<string | null>(null)

  async function add(event: SubmitEvent) {
    event.preventDefault()
    const wanted = name.trim()
    if (!wanted) return
    const parent_id = type === 'LIST' ? parent : null
    const input = { id: interaction.id, workspace_id: workspaceId, name: wanted, type, parent_id }
    if (await state.change(() => createContainer(input), t('Folder or list was not created'))) setName('')
  }
  return (
    <form className="flex flex-wrap items-end gap-sm" onSubmit={event => void add(event)}>
      <Input
        dir="auto"
        maxLength={200}
        aria-label={t('Name')}
        placeholder={t('Name of the new folder or list')}
        className="min-w-0 flex-1 basis-[220px]"
        value={name}
        onChange={event => setName(event.target.value)}
      />
      <Select value={type} onValueChange={value => setType(value as ContainerType)}>
        <SelectTrigger aria-label={t('Type')} className="w-auto">
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          <SelectItem value="LIST">{t('List')}</SelectItem>
          <SelectItem value="FOLDER">{t('Folder')}</SelectItem>
        </SelectContent>
      </Select>
      {type === 'LIST' && <ParentSelect containers={state.work!.containers} value={parent} onChange={setParent} />}
      <Button variant="secondary" busy={state.isBusy} disabled={!name.trim()}>
        {t('Add')}
      </Button>
    </form>
  )
}
