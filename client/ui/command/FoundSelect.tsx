import '#client/ui/kit/Field.css'
import type { ComponentProps, ReactNode } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'
import { useText } from '#client/ui/kit/copy.ts'

interface FoundSelectProps extends Omit<ComponentProps<typeof SearchSelect>, 'shown'> {
  /** What the chosen one is called. */
  chosen?: string
  /** Stands there while none is chosen. */
  placeholder: ReactNode
  /** The placeholder says what it is for, so that no label stands above it. */
  isPlain?: boolean
  /** As `useRecords` tells it. */
  from: { isLoading: boolean; error?: unknown; reload: () => void; hasMore?: boolean; loadMore?: () => void }
}

/**
 * A select whose items the server finds, as people type:
 *
 *     const finding = useFinding()
 *     const found = useRecords('Plant', finding.isOpen ? { text: finding.text, limit: 20 } : null)
 *     <FoundSelect {...finding.select} from={found} label={t('Plant')} chosen={plant?.name} …>
 */
export function FoundSelect(props: FoundSelectProps) {
  const { chosen, placeholder, isPlain, from, words, typed, children, ...select } = props
  const t = useText()
  const { isLoading, error, reload, hasMore, loadMore } = from
  return (
    <div>
      {!isPlain && <span className="rd-label">{select.label}</span>}
      <SearchSelect
        {...select}
        typed={typed && { ...typed, isLate: typed.isLate || isLoading }}
        shown={
          chosen === undefined ? (
            <span className="text-muted">{placeholder}</span>
          ) : (
            <bdi className="truncate">{chosen}</bdi>
          )
        }
        words={{ ...words, none: isLoading ? t('Loading…') : words.none }}
      >
        {!!error && (
          <CommandGroup heading={localizeUiError(error)}>
            <CommandItem value="again" onSelect={reload}>
              {t('Try again')}
            </CommandItem>
          </CommandGroup>
        )}
        {children}
        {hasMore && (
          <CommandGroup>
            <CommandItem value="more" disabled={isLoading} onSelect={loadMore}>
              <span className="text-muted">{t('Show more')}</span>
            </CommandItem>
          </CommandGroup>
        )}
      </SearchSelect>
    </div>
  )
}
