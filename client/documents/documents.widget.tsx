import { useMemo } from 'react'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useListing } from '#client/documents/list/useListing.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { DocumentItemIcon } from '#client/documents/shared/DocumentItemIcon.tsx'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'
import { EMPTY_DOCUMENT_FILTERS } from '#common/documents/documentFilters.ts'

const favorites = { isFavorites: true, text: '', filters: EMPTY_DOCUMENT_FILTERS, sort: 'modified' } as const

/** The files and folders that the person has marked. */
export default function DocumentsWidget({ rows }: WidgetProps) {
  const t = useText()
  const ageLabel = useAgeLabel()
  const { items, ...listing } = useListing(favorites)
  const newest = useMemo(() => items.toSorted((one, other) => other.updatedAt.localeCompare(one.updatedAt)), [items])
  return (
    <WidgetContent from={listing} isFilled={items.length > 0} empty={t('No favorites yet')}>
      {newest.slice(0, rows).map(node => (
        <WidgetRow
          key={node.id}
          to={createPageUrl(
            'Documents',
            node.kind === 'FILE' ? { mode: 'favorites', file: node.id } : { node: node.id },
          )}
          mark={<DocumentItemIcon item={node} />}
          title={node.name}
          detail={ageLabel(node.updatedAt)}
        />
      ))}
    </WidgetContent>
  )
}
