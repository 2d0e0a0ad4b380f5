import type { ReactNode } from 'react'
import { useText } from '#client/tasks/workflows/copy.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface VocabularyCardProps {
  label: string
  /** Opens other colours. */
  color: ReactNode
  edit: () => void
  /** Missing for what always has to be there. */
  remove?: () => void
}

/** A priority or a tag among all that a place has. */
export function VocabularyCard({ label, color, edit, remove }: VocabularyCardProps) {
  const t = useText()
  return (
    <div className="flex items-center gap-xs">
      {color}
      <span className="grow truncate">
        <bdi className="block truncate">{label}</bdi>
      </span>
      <DropdownMenu>
        <DropdownMenuTrigger>
          <RiridaIconButton label={t('More options for {0}', label)}>
            <RiridaMore size={16} />
          </RiridaIconButton>
        </DropdownMenuTrigger>
        <DropdownMenuContent>
          <DropdownMenuItem onSelect={edit}>{t('Edit')}</DropdownMenuItem>
          <DropdownMenuItem disabled={!remove} onSelect={remove}>
            {t('Delete')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
    </div>
  )
}

interface VocabularyFormProps {
  /** What the field for the name is called, and how the form ends. */
  words: { name: string; save?: string; cancel?: string }
  name: string
  color: ReactNode
  /** What else can be said of it. */
  children: ReactNode
  rename: (name: string) => void
  save: () => void
  cancel: () => void
}

/** The same card while somebody changes it. */
export function VocabularyForm({ words, name, color, children, rename, save, cancel }: VocabularyFormProps) {
  const t = useText()
  return (
    <div className="workflow-form">
      <div className="flex items-center gap-xs">
        {color}
        <Input
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked for this field
          autoFocus
          aria-label={words.name}
          maxLength={80}
          value={name}
          onChange={event => rename(event.target.value)}
          onKeyDown={event => {
            if (event.key === 'Enter' && !event.nativeEvent.isComposing && name.trim()) save()
            if (event.key !== 'Escape') return
            event.stopPropagation()
            cancel()
          }}
        />
      </div>
      {children}
      <div className="flex justify-end gap-sm">
        <Button type="button" variant="ghost" size="sm" aria-label={words.cancel} onClick={cancel}>
          {t('Cancel')}
        </Button>
        <Button
          type="button"
          variant="secondary"
          size="sm"
          aria-label={words.save}
          disabled={!name.trim()}
          onClick={save}
        >
          {t('Save')}
        </Button>
      </div>
    </div>
  )
}
