/*
 * Shows one row for each deleted value that is still used, with the old look on one side and a
 * searchable choice on the other. The choices gather in `targets`, and `onReplace` gets them all
 * at once when the button is pressed. Saving, errors and closing belong to the caller, which
 * passes `isSaving` and `error` back in.
 */
import { type ReactNode, useState } from 'react'
import { useText } from '#client/tasks/workflows/copy.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'
import { BeforeAfterRow, ReviewDialog } from '#client/ui/feedback/ReviewDialog.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

/**
 * The `value` identifies the option, `name` is the text that the search goes by, and `look` is
 * what people see.
 */
interface Option {
  value: string
  name: string
  look: ReactNode
}

interface Offered {
  /** What stands above each old and each new value, and in a choice that is still open. */
  words: { before: string; after: string; select: string; search: string; none: string }
  /**
   * A group without a label stands in the list without a heading.
   */
  groups: { label?: string; options: Option[] }[]
}

interface ReplacementDialogProps extends Offered {
  title: string
  description: string
  /** What was deleted, and is still used. */
  used: (Option & { count: ReactNode })[]
  /**
   * Empty when there is nothing to show.
   */
  error: string
  isSaving: boolean
  onCancel: () => void
  /**
   * The keys are the deleted values and the entries are what replaces them.
   */
  onReplace: (targets: Record<string, string>) => void
}

/** Asks what the tasks get whose status or priority was deleted. */
export function ReplacementDialog(props: ReplacementDialogProps) {
  const { title, description, words, used, groups, error, isSaving, onCancel, onReplace } = props
  const t = useText()
  // It starts empty, and a missing key means that nothing was chosen yet. With two deleted values
  // and one answer, the check over `used` fails and the button stays disabled.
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
              <Replacement
                label={t('Choose replacement for {0}', name)}
                value={targets[value]}
                onChange={next => setTargets({ ...targets, [value]: next })}
                {...{ words, groups }}
              />
            </>
          }
        />
      ))}
      {error && <Notice tone="danger">{error}</Notice>}
    </ReviewDialog>
  )
}

interface ReplacementProps extends Offered {
  label: string
  /**
   * Undefined until something is chosen for this row.
   */
  value: string | undefined
  onChange: (value: string) => void
}

/** Finds one of what is left. */
function Replacement({ label, words, groups, value, onChange }: ReplacementProps) {
  const [isOpen, setIsOpen] = useState(false)
  // The option is looked up across all groups, since only its value is stored. If none matches,
  // the select text shows instead of a look.
  const chosen = groups.flatMap(({ options }) => options).find(option => option.value === value)
  return (
    <SearchSelect
      label={label}
      shown={chosen?.look ?? <span className="text-muted">{words.select}</span>}
      words={words}
      className="workflow-replacements w-[240px] p-0"
      isOpen={isOpen}
      onOpenChange={setIsOpen}
    >
      {groups.map(({ label: heading, options }, at) => (
        <CommandGroup key={at} heading={heading}>
          {options.map(option => (
            <CommandItem
              key={option.value}
              value={option.value}
              keywords={[option.name]}
              onSelect={() => {
                // The choice goes up to `targets`, and the list then closes by itself.
                onChange(option.value)
                setIsOpen(false)
              }}
            >
              {option.look}
              {option === chosen && <CheckGlyph className="rd-menu-mark ms-auto" />}
            </CommandItem>
          ))}
        </CommandGroup>
      ))}
    </SearchSelect>
  )
}
