import type { ComponentProps } from 'react'
import { SidebarRowCount, SidebarRowLabel } from '#client/shell/shared/SidebarRow.tsx'
import { localizeBuiltinListName } from '#client/ui/destination/localizeBuiltinListName.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import type { Language } from '#common/core/text/language.ts'

interface SidebarListRowProps {
  list: NonNullable<ComponentProps<typeof EntityIcon>['entity']> & { name: string }
  language: Language
  /** Its open tasks. */
  count?: number | null
}

/** What the row of a list says: it stands in the link of a `SidebarRow`. */
export const SidebarListRow = ({ list, language, count }: SidebarListRowProps) => (
  <>
    <EntityIcon entity={list} type="LIST" size={16} />
    <SidebarRowLabel>{localizeBuiltinListName(list.name, language)}</SidebarRowLabel>
    <SidebarRowCount count={count} />
  </>
)
