import { memo } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DocumentArt } from '#client/documents/list/DocumentArt.tsx'
import { DocumentItemSummary } from '#client/documents/list/DocumentItemSummary.tsx'
import { type DocumentItemProps, DocumentName, DocumentSource } from '#client/documents/list/DocumentRow.tsx'
import { useText } from '#client/documents/shared/copy.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { documentItemFormat } from '#common/documents/documentItemFormat.ts'
import { formatDocumentSize } from '#common/documents/formatDocument.ts'

/** Only a sign for sound: nobody has listened to the file. */
const BARS = [2, 4, 6, 3, 8, 5, 10, 7, 4, 9, 6, 3, 8, 5, 10, 4, 7, 3, 5, 2]

/** An item in the grid. */
export const DocumentCard = memo(function DocumentCard(props: DocumentItemProps) {
  const { item, isSelected, onSelect, addressOf, onPress, actions, ...summary } = props
  const t = useText()
  const { language } = useLanguage()
  const { format, label } = documentItemFormat(item, language)
  return (
    <li className="document-card" data-kind={item.kind} data-format={format} data-selected={isSelected || undefined}>
      <div className="document-card-top">
        <Checkbox
          aria-label={t('Select {0}', item.name)}
          checked={isSelected}
          onCheckedChange={isChecked => onSelect(item.id, isChecked)}
        />
        {item.favorite && <RiridaStar size={14} data-on aria-label={t('Favorite')} className="document-star" />}
        {actions(item, true)}
      </div>
      <button type="button" tabIndex={-1} aria-hidden className="document-art" onClick={() => onPress(item)}>
        {format === 'audio' ? (
          <span className="document-sound">
            {BARS.map((height, at) => (
              // oxlint-disable-next-line react/no-array-index-key -- they never change
              <i key={at} style={{ height: `${height * 7}%` }} />
            ))}
          </span>
        ) : (
          <DocumentArt item={item} size={32} isLarge />
        )}
        {item.kind === 'FILE' && <small>{label}</small>}
      </button>
      <DocumentName item={item} addressOf={addressOf} />
      <DocumentItemSummary item={item} {...summary} />
      <span className="document-card-end">
        <DocumentSource provider={item.provider} />
        {item.kind === 'FILE' && formatDocumentSize(item.size, language)}
      </span>
    </li>
  )
})
