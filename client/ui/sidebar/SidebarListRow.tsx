import type { ComponentProps } from 'react'
import { localizeBuiltinListName } from '#client/ui/destination/localizeBuiltinListName.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { useText } from '#client/ui/sidebar/copy.ts'
import { SidebarRowCount, SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import type { Language } from '#common/core/text/language.ts'

interface SidebarListRowProps {
  list: NonNullable<ComponentProps<typeof EntityIcon>['entity']> & { name: string; is_private?: boolean | null }
  language: Language
  /** Its open tasks. */
  count?: number | null
}

/** What the row of a list says: it stands in the link of a `SidebarRow`. */
export function SidebarListRow({ list, language, count }: SidebarListRowProps) {
  const t = useText()
  return (
    <>
      <EntityIcon entity={list} type="LIST" size={16} />
      <SidebarRowLabel>{localizeBuiltinListName(list.name, language)}</SidebarRowLabel>
      {list.is_private && <RiridaLock title={t('Private')} />}
      <SidebarRowCount count={count} />
    </>
  )
}
