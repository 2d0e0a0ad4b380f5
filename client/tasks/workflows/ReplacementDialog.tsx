import { type ReactNode, useState } from 'react'
import { useText } from '#client/tasks/workflows/copy.ts'
import { BeforeAfterRow, ReviewDialog } from '#client/ui/feedback/ReviewDialog.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectTrigger,
  SelectValue,
} from '#client/ui/kit/Select.tsx'

interface Option {
  value: string
  look: ReactNode
}

interface ReplacementDialogProps {
  title: string
  description: string
  /** What stands above each old and each new value, and in a choice that is still open. */
  words: { before: string; after: string; select: string }
  /** What was deleted, and is still used. */
  used: (Option & { name: string; count: ReactNode })[]
  groups: { label?: string; options: Option[] }[]
  error: string
  isSaving: boolean
  onCancel: () => void
  onReplace: (targets: Record<string, string>) => void
}

/** Asks what the tasks get whose status or priority was deleted. */
export function ReplacementDialog(props: ReplacementDialogProps) {
  const { title, description, words, used, groups, error, isSaving, onCancel, onReplace } = props
  const t = useText()
  const [targets, setTargets] = useState<Record<string, string>>({})
  return (
    <ReviewDialog
      open
      onOpenChange={isOpen => isOpen || onCancel()}
      title={title}
      description={description}
      footer={
        <>
          <Button variant="outline" disabled={isSaving} onClick={onCancel}>
            {t('Cancel')}
          </Button>
          <Button
            busy={isSaving}
            disabled={!used.every(({ value }) => targets[value])}
            onClick={() => onReplace(targets)}
          >
            {isSaving ? t('Replacing…') : t('Replace and apply')}
          </Button>
        </>
      }
    >
      {used.map(({ value, name, look, count }) => (
        <BeforeAfterRow
          key={value}
          before={
            <>
              <small className="block text-muted">{words.before}</small>
              {look}
              <small className="block text-muted">{count}</small>
            </>
          }
          after={
            <>
              <small className="block text-muted">{words.after}</small>
              <Select value={targets[value] ?? ''} onValueChange={next => setTargets({ ...targets, [value]: next })}>
                <SelectTrigger aria-label={t('Choose replacement for {0}', name)}>
                  <SelectValue placeholder={words.select} />
                </SelectTrigger>
                <SelectContent className="workflow-replacements">
                  {groups.map(({ label, options }, at) => (
                    <SelectGroup key={at}>
                      {label && <SelectLabel>{label}</SelectLabel>}
                      {options.map(option => (
                        <SelectItem key={option.value} value={option.value}>
                          {option.look}
                        </SelectItem>
                      ))}
                    </SelectGroup>
                  ))}
                </SelectContent>
              </Select>
            </>
          }
        />
      ))}
      {error && <Notice tone="danger">{error}</Notice>}
    </ReviewDialog>
  )
}
