import { useRecord } from '#client/core/data/useRecord.ts'
import type { DocumentSort, DocumentViewPreferences } from '#client/documents/list/viewPreferences.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { openCustomFieldManager } from '#client/tasks/shared/openCustomFieldManager.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface ArrangeMenuProps {
  /** Whose fields items can be sorted by. */
  libraryId?: string
  mayManageFields: boolean
  preferences: DocumentViewPreferences
  onChange: (change: DocumentViewPreferences) => void
}

/** In which order items stand, and how they look. */
export function ArrangeMenu({ libraryId, mayManageFields, preferences, onChange }: ArrangeMenuProps) {
  const t = useText()
  const { record: library } = useRecord('DocumentLibrary', libraryId)
  const fields = library?.fields?.filter(({ archived }) => !archived) ?? []
  async function manageFields() {
    const { libraryFieldsAdapter } = await import('#client/documents/libraryFieldsAdapter.ts')
    openCustomFieldManager({
      name: library?.name ?? '',
      workspaceId: library?.workspace_id ?? null,
      dataAdapter: libraryFieldsAdapter(libraryId!, mayManageFields),
    })
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Sort and view')}>
          <RiridaSliders size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuLabel>{t('View')}</DropdownMenuLabel>
        <DropdownMenuRadioGroup
          value={preferences.layout}
          onValueChange={layout => onChange({ layout: layout as 'list' | 'grid' })}
        >
          <DropdownMenuRadioItem value="list">{t('List')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="grid">{t('Grid')}</DropdownMenuRadioItem>
        </DropdownMenuRadioGroup>
        <DropdownMenuSeparator />
        <DropdownMenuLabel>{t('Sort by')}</DropdownMenuLabel>
        <DropdownMenuRadioGroup
          value={preferences.sort}
          onValueChange={sort => onChange({ sort: sort as DocumentSort, isReversed: false })}
        >
          <DropdownMenuRadioItem value="modified">{t('Modified')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="name">{t('Name')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="size">{t('Size')}</DropdownMenuRadioItem>
          {libraryId && <DropdownMenuRadioItem value="manual">{t('Own order')}</DropdownMenuRadioItem>}
          {fields.map(({ id, name }) => (
            <DropdownMenuRadioItem key={id} value={`field:${id}`}>
              <bdi>{name}</bdi>
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
        {libraryId && mayManageFields && (
          <>
            <DropdownMenuSeparator />
            <DropdownMenuItem onSelect={() => void manageFields()}>{t('Library fields')}</DropdownMenuItem>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
