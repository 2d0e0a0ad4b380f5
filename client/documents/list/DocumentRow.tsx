import { type MouseEvent, memo, type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DocumentArt } from '#client/documents/list/DocumentArt.tsx'
import { DocumentItemSummary } from '#client/documents/list/DocumentItemSummary.tsx'
import { useDocumentsPage } from '#client/documents/list/documentsPage.ts'
import { LinkedSign } from '#client/documents/list/LinkedSign.tsx'
import { preloadFolder } from '#client/documents/list/useListing.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { DriveProviderIcon } from '#client/documents/shared/DriveProviderIcon.tsx'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { documentItemFormat } from '#common/documents/documentItemFormat.ts'
import type { DocumentNode } from '#common/documents/documentNode.ts'
import { driveProviderName } from '#common/documents/drives.ts'
import { formatDocumentSize } from '#common/documents/formatDocument.ts'

export interface DocumentItemProps {
  item: DocumentNode
  isSelected: boolean
  onSelect: (id: string, isSelected: boolean) => void
  /** Where the item opens. */
  addressOf: (item: DocumentNode) => string
  /** Somebody has pressed the row, but not the name of the item. */
  onPress: (item: DocumentNode) => void
  onTag: (tag: string) => void
  onLocation: (id: string) => void
  showLocation: boolean
  /** `isReached`: the pointer or the keyboard is there, so that there is a use for more than the menu. */
  actions: (item: DocumentNode, isReached: boolean) => ReactNode
}

/** Nobody opens what lies in the trash, or what its source can not give out. */
const isOpenable = ({ kind, available, trashedAt }: DocumentNode) => !trashedAt && (kind !== 'FILE' || available)

/** What a press is about that hits none of these is the row itself. */
const isOnControl = ({ target }: MouseEvent) => !!(target as Element).closest('a, button, input, label, [role="menu"]')

export function DocumentName({ item, addressOf }: Pick<DocumentItemProps, 'item' | 'addressOf'>) {
  const { language } = useLanguage()
  const { workspaceId } = useDocumentsPage()
  const prepare = item.kind === 'FILE' ? undefined : () => preloadFolder(workspaceId, item.id)
  const title = `${item.name} · ${documentItemFormat(item, language).label}`
  return isOpenable(item) ? (
    <Link
      to={addressOf(item)}
      draggable={false}
      title={title}
      className="document-name"
      onPointerEnter={prepare}
      onFocus={prepare}
    >
      <bdi>{item.name}</bdi>
      <LinkedSign item={item} />
    </Link>
  ) : (
    <span title={title} className="document-name is-away">
      <bdi>{item.name}</bdi>
    </span>
  )
}

export function DocumentSource({ provider }: Pick<DocumentNode, 'provider'>) {
  const t = useText()
  const { language } = useLanguage()
  // Where nearly all files come from need not be said in every row: the pointer brings it.
  return (
    <span className={classNames('document-source', (!provider || provider === 'upload') && 'is-usual')}>
      {provider && <DriveProviderIcon provider={provider} />}
      {provider ? driveProviderName(provider, language) : t('Documents')}
    </span>
  )
}

export const DocumentRow = memo(function DocumentRow(props: DocumentItemProps) {
  const { item, isSelected, onSelect, addressOf, onPress, actions, ...summary } = props
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const [isReached, setIsReached] = useState(false)
  const reach = () => setIsReached(true)
  return (
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-noninteractive-element-interactions -- the details button does the same
    <li
      className="document-row"
      data-kind={item.kind}
      data-selected={isSelected || undefined}
      onPointerEnter={reach}
      onFocus={reach}
      onClick={event => isOnControl(event) || onPress(item)}
    >
      <span className="document-mark">
        <DocumentArt item={item} />
        <Checkbox
          aria-label={t('Select {0}', item.name)}
          checked={isSelected}
          onCheckedChange={isChecked => onSelect(item.id, isChecked)}
        />
      </span>
      <span className="document-what">
        <DocumentName item={item} addressOf={addressOf} />
        {item.favorite && <RiridaStar size={14} data-on aria-label={t('Favorite')} className="document-star" />}
        <DocumentItemSummary item={item} {...summary} />
        {actions(item, isReached)}
      </span>
      <DocumentSource provider={item.provider} />
      <span className="document-modified">
        {formatDate(item.trashedAt ?? item.updatedAt, { year: 'numeric', month: 'short', day: 'numeric' }) || '—'}
      </span>
      <span className="document-size">{item.kind === 'FILE' ? formatDocumentSize(item.size, language) : '—'}</span>
    </li>
  )
})
