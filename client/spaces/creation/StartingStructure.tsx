import { useText } from '#client/spaces/creation/copy.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaFolderPlus } from '#client/ui/icons/RiridaFolderPlus.ts'
import { RiridaList } from '#client/ui/icons/RiridaList.ts'
import { ChoiceCards } from '#client/ui/kit/ChoiceCards.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { InitialItem } from '#common/spaces/functions.ts'

/** What a new space begins with. */
export interface Structure {
  type: 'folder' | 'list' | 'both'
  name: string
  /** Of the list, where there is a folder too. */
  secondName: string
}

/** A list that follows a folder lies in it. */
export function firstItems(
  { type, name, secondName }: Structure,
  names: Record<InitialItem['type'], string>,
): InitialItem[] {
  const item = (type: InitialItem['type'], typed: string) => ({ type, name: typed.trim() || names[type] })
  return type === 'both' ? [item('folder', name), item('list', secondName)] : [item(type, name)]
}

interface StartingStructureProps {
  value: Structure
  onChange: (value: Structure) => void
}

export function StartingStructure({ value, onChange }: StartingStructureProps) {
  const t = useText()
  const isFolder = value.type !== 'list'
  const placeholders = { folder: t('e.g., Q1 Projects'), list: t('e.g., Backlog'), both: t('e.g., Project Docs') }
  const name = (
    <FormField label={isFolder ? t('Folder Name') : t('List Name')}>
      <Input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- the field that had the focus has just gone
        autoFocus
        value={value.name}
        placeholder={placeholders[value.type]}
        onChange={event => onChange({ ...value, name: event.target.value })}
      />
    </FormField>
  )
  return (
    <>
      <p className="text-muted">{t('Choose how to organize your first work')}</p>
      <ChoiceCards
        label={t('Starting structure')}
        value={value.type}
        onValueChange={type => onChange({ ...value, type })}
        options={[
          { value: 'folder', title: t('Folder'), description: t('Group several related lists.'), icon: RiridaFolder },
          { value: 'list', title: t('List'), description: t('Start adding tasks directly.'), icon: RiridaList },
          {
            value: 'both',
            title: t('Folder + list'),
            description: t('Start with a list inside a folder.'),
            icon: RiridaFolderPlus,
          },
        ]}
      />
      {name}
      {value.type === 'both' && (
        <FormField label={t('List Name')}>
          <Input
            value={value.secondName}
            placeholder={t('e.g., Backlog')}
            onChange={event => onChange({ ...value, secondName: event.target.value })}
          />
        </FormField>
      )}
      <p className="type-caption text-muted">{t('You can always add more later')}</p>
    </>
  )
}
