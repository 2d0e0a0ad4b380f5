import { type SubmitEvent, useState } from 'react'
import { useDocumentsPage } from '#client/documents/list/documentsPage.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaFolderInput } from '#client/ui/icons/RiridaFolderInput.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { LONGEST_TAG } from '#common/documents/details.ts'
import type { DocumentNode } from '#common/documents/documentNode.ts'

interface SelectionBarProps {
  items: readonly DocumentNode[]
  onClear: () => void
  /** Answers whether it has worked. */
  onTag: (add: string[], remove: string[]) => Promise<boolean>
}

const MOST_AT_ONCE = 1000

/** What can be done with all chosen items at once. */
export function SelectionBar({ items, onClear, onTag }: SelectionBarProps) {
  const t = useText()
  const { isBusy, move, trash } = useDocumentsPage()
  // More would hold others up.
  const isTooMuch = items.length > MOST_AT_ONCE
  const lowest = isTooMuch ? 0 : Math.min(...items.map(({ rank }) => rank))
  return (
    <div role="toolbar" aria-label={t('Chosen items')} className="document-selection">
      <RiridaIconButton label={t('Choose nothing')} onClick={onClear}>
        <RiridaClose size={16} />
      </RiridaIconButton>
      <output>{items.length === 1 ? t('1 chosen') : t('{0} chosen', items.length)}</output>
      {isTooMuch && <small>{t('Choose up to {0} to change them together.', MOST_AT_ONCE)}</small>}
      {lowest >= 3 && <TagItems items={items} onTag={onTag} />}
      {lowest >= 4 && items.every(({ kind }) => kind !== 'LIBRARY') && (
        <Button variant="ghost" size="sm" disabled={isBusy} onClick={() => move(items)}>
          <RiridaFolderInput size={16} />
          {t('Move')}
        </Button>
      )}
      {lowest >= 3 && (
        <Button variant="ghost" size="sm" disabled={isBusy} onClick={() => trash(items)}>
          <RiridaTrash size={16} />
          {t('Move to trash')}
        </Button>
      )}
    </div>
  )
}

function TagItems({ items, onTag }: Pick<SelectionBarProps, 'items' | 'onTag'>) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const [typed, setTyped] = useState('')
  const known = [...new Set(items.flatMap(({ details }) => details.tags))].toSorted()
  async function add(event: SubmitEvent) {
    event.preventDefault()
    const tag = typed.trim()
    if (!tag || !(await onTag([tag], []))) return
    setTyped('')
    setIsOpen(false)
  }
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <Button variant="ghost" size="sm">
          <RiridaTag size={16} />
          {t('Tags')}
        </Button>
      </PopoverTrigger>
      <PopoverContent aria-label={t('Tags')} className="document-filters">
        <form onSubmit={event => void add(event)} className="flex gap-sm">
          <Input
            aria-label={t('New tag')}
            placeholder={t('Add a tag…')}
            maxLength={LONGEST_TAG}
            value={typed}
            onChange={event => setTyped(event.target.value)}
          />
          <Button variant="secondary" disabled={!typed.trim()}>
            {t('Add')}
          </Button>
        </form>
        <div className="flex flex-wrap gap-xs">
          {known.map(tag => (
            <button
              key={tag}
              type="button"
              aria-label={t('Remove tag {0}', tag)}
              className="document-chip"
              onClick={() => void onTag([], [tag])}
            >
              <bdi>{tag}</bdi>
              <RiridaClose size={12} />
            </button>
          ))}
        </div>
      </PopoverContent>
    </Popover>
  )
}
