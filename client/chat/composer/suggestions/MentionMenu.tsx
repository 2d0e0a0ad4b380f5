import { type KeyboardEvent, type Ref, type RefObject, useEffect, useImperativeHandle, useMemo, useState } from 'react'
import {
  type MentionSuggestion,
  useMentionSuggestions,
} from '#client/chat/composer/suggestions/useMentionSuggestions.tsx'
import type { TypedMention } from '#client/chat/composer/typedMentions.ts'
import { useText } from '#client/chat/shared/composer/copy.ts'
import { type MentionField, rectOf } from '#client/chat/shared/composer/mentionField.ts'
import { Popover, PopoverAnchor, PopoverContent } from '#client/ui/kit/Popover.tsx'
import { foldLetters } from '#common/core/words.ts'

export interface MentionMenuKeys {
  /** Answers whether the key was for the menu. */
  answer: (event: KeyboardEvent) => boolean
}

interface MentionMenuProps {
  id: string
  field: RefObject<MentionField | null>
  typed: TypedMention
  workspaceId?: string
  specialMentions?: string | readonly string[]
  readers?: readonly string[]
  keys: Ref<MentionMenuKeys>
  /** `after` is what the person has typed behind it already. */
  onChoose: (suggestion: MentionSuggestion, after?: string) => void
  /** Names the highlighted row for the text field, which keeps the focus. */
  onHighlight: (rowId: string | undefined) => void
  onClose: () => void
}

/** What may be meant, where the person is typing it. Without anything to offer there is no menu. */
export default function MentionMenu({
  id,
  field,
  typed,
  workspaceId,
  specialMentions,
  readers,
  keys,
  onChoose,
  onHighlight,
  onClose,
}: MentionMenuProps) {
  const t = useText()
  const { type, query } = typed
  const suggestions = useMentionSuggestions({ workspaceId, type, query, specialMentions, readers })
  const [highlight, setHighlight] = useState({ query, index: 0 })
  const count = suggestions.length
  const index = highlight.query === query ? Math.min(highlight.index, count - 1) : 0
  const rowId = count ? `${id}-${index}` : undefined

  useEffect(() => {
    onHighlight(rowId)
    if (rowId) document.getElementById(rowId)?.scrollIntoView({ block: 'nearest' })
    return () => onHighlight(undefined)
  }, [rowId, onHighlight])

  useImperativeHandle(keys, () => ({
    answer({ key, shiftKey }) {
      const chosen = suggestions[index]
      if (!chosen) return false
      if (key === 'ArrowDown') setHighlight({ query, index: (index + 1) % count })
      else if (key === 'ArrowUp') setHighlight({ query, index: (index + count - 1) % count })
      else if (key === 'Escape') onClose()
      else if (key === 'Enter' || (key === 'Tab' && !shiftKey)) onChoose(chosen)
      else if (endsName.test(key) && isWhole(query, suggestions)) onChoose(chosen, key)
      else return false
      return true
    },
  }))

  const { start } = typed
  const anchor = useMemo(
    () => ({ current: { getBoundingClientRect: () => placeAt(field.current!, start) } }),
    [field, start],
  )

  return (
    <Popover open={count > 0} historyBack={false}>
      <PopoverAnchor virtualRef={anchor} />
      <PopoverContent
        id={id}
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- no native list can show faces
        role="listbox"
        aria-label={t('Mentions')}
        side="top"
        sideOffset={8}
        className="mention-menu"
        onOpenAutoFocus={event => event.preventDefault()}
        onCloseAutoFocus={event => event.preventDefault()}
        onPointerDown={event => event.preventDefault()} // the text keeps the focus
      >
        {suggestions.map((suggestion, at) => (
          <button
            key={suggestion.mentionType + suggestion.id}
            type="button"
            tabIndex={-1}
            id={`${id}-${at}`}
            // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- as above
            role="option"
            aria-selected={at === index}
            data-highlighted={at === index || undefined}
            className="rd-menu-item"
            onPointerMove={() => at === index || setHighlight({ query, index: at })}
            onClick={() => onChoose(suggestion)}
          >
            <span className="mention-menu-icon">{suggestion.drawIcon()}</span>
            <span className="mention-menu-name">
              <bdi className="block truncate">{suggestion.name}</bdi>
            </span>
            <span className="mention-menu-note">
              <bdi className="block truncate">{suggestion.subtitle}</bdi>
            </span>
          </button>
        ))}
      </PopoverContent>
    </Popover>
  )
}

/** What follows the name of whoever is spoken to. A dot may also lie within an address. */
const endsName = /^[\s,:;!?)،؛؟]$/

/** Whoever has typed a whole name means it, unless a longer one begins with it. */
function isWhole(query: string, suggestions: readonly MentionSuggestion[]) {
  const typed = foldLetters(query)
  const fitting = suggestions.map(({ name }) => foldLetters(name)).filter(name => `${name} `.startsWith(`${typed} `))
  return fitting.length === 1 && fitting[0] === typed
}

/** Where the mention begins. Above a composer the menu covers nothing that is written. */
function placeAt(field: MentionField, start: number) {
  const { x, y, height } = rectOf(field, start, start + 1)
  const composer = field.closest('.composer-entry')?.getBoundingClientRect()
  return new DOMRect(x, composer?.y ?? y, 0, composer?.height ?? height)
}
