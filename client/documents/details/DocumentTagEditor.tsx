import { useState } from 'react'
import { useText } from '#client/documents/shared/copy.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { LONGEST_TAG, MOST_TAGS } from '#common/documents/details.ts'

interface DocumentTagEditorProps {
  value: readonly string[]
  onChange: (tags: string[]) => void
  disabled?: boolean
}

/** The tags of an item. Each is there once. */
export function DocumentTagEditor({ value, onChange, disabled }: DocumentTagEditorProps) {
  const t = useText()
  const [typed, setTyped] = useState('')
  const isFull = value.length >= MOST_TAGS
  function add() {
    const tag = typed.trim()
    const isKnown = value.includes(tag)
    if (!tag || tag.length > LONGEST_TAG || (isFull && !isKnown)) return
    setTyped('')
    if (!isKnown) onChange([...value, tag])
  }
  if (disabled && !value.length) return '—'
  return (
    <div className="document-tags">
      {value.map(tag => (
        <Badge key={tag} variant="secondary">
          <bdi>{tag}</bdi>
          {!disabled && (
            <button
              type="button"
              aria-label={t('Remove tag {0}', tag)}
              onClick={() => onChange(value.filter(each => each !== tag))}
            >
              <RiridaClose size={12} />
            </button>
          )}
        </Badge>
      ))}
      {!disabled && (
        <span className="flex items-center gap-xs">
          <Input
            aria-label={t('New tag')}
            placeholder={t('Add a tag…')}
            title={t('Up to 20 tags, 60 characters each')}
            maxLength={LONGEST_TAG}
            disabled={isFull}
            value={typed}
            onChange={event => setTyped(event.target.value)}
            onBlur={add}
            onKeyDown={event => {
              if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
              event.preventDefault()
              add()
            }}
          />
          <RiridaIconButton label={t('Add tag')} disabled={isFull || !typed.trim()} onClick={add}>
            <RiridaPlus size={16} />
          </RiridaIconButton>
        </span>
      )}
    </div>
  )
}
