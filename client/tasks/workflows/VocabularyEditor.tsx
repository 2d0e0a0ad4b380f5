import { DragDropContext } from '@hello-pangea/dnd'
import { type ReactNode, useState } from 'react'
import { refusalCode } from '#client/core/http/requestErrors.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { ApplyChanges } from '#client/tasks/workflows/ApplyChanges.tsx'
import { useText } from '#client/tasks/workflows/copy.ts'
import { mergeItems } from '#client/tasks/workflows/mergeItems.ts'
import { TemplateBar } from '#client/tasks/workflows/templates/TemplateBar.tsx'
import { type TemplateOptions, useTemplates } from '#client/tasks/workflows/templates/useTemplates.ts'
import { VocabularyCard, VocabularyForm } from '#client/tasks/workflows/VocabularyCard.tsx'
import { foldText } from '#client/ui/command/searchText.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { SortableCard, SortableCards } from '#client/ui/kit/SortableCards.tsx'

interface Item {
  name: string
  color: string | null
}

/** What priorities and tags do each in their way. */
export interface Vocabulary<Each extends Item, Used> {
  keyOf: (item: Each) => string
  labelOf: (item: Each) => string
  create: (name: string) => Each
  /** As they can be stored, or null if people could not tell them apart. */
  validate: (items: readonly Each[]) => Each[] | null
  /** The item as somebody has typed it anew. */
  edit: (item: Each, draft: Each) => Each
  /** The button with its colour, which opens others. */
  color: (item: Each, label: string, change: (color: string) => void) => ReactNode
  canRemove?: (item: Each) => boolean
  /** What people can say of one besides its name and its colour. */
  details?: (draft: Each, change: (draft: Each) => void) => ReactNode
  templates: TemplateOptions<Each>
  words: {
    which: string
    templates: string
    items: string
    role: string
    add: string
    addHint: string
    name: string
    color: string
    invalid: string
    /** Why the new one can't be added, if only its name is to blame. */
    taken?: string
    /** What the ends of the form of a single one are called, where "Save" and "Cancel" alone don't tell. */
    save?: string
    cancel?: string
  }
  /** Asks what has to be asked before these are stored. */
  confirm?: (items: readonly Each[]) => Promise<boolean>
  /** Null: the place goes by what is above it. */
  save: (items: Each[] | null, replacements?: Record<string, string>) => Promise<unknown>
  /** What the server would not take away, because tasks still have it, and the question about that. */
  readUsed?: (error: unknown) => Used | null
  replacement?: (
    question: { used: Used; items: readonly Each[] } & {
      error: string
      isSaving: boolean
      onCancel: () => void
      onReplace: (replacements: Record<string, string>) => void
    },
  ) => ReactNode
}

interface VocabularyEditorProps<Each extends Item, Used> {
  vocabulary: Vocabulary<Each, Used>
  /** What the place has itself, if anything, and what it has otherwise. */
  own: readonly Each[] | null | undefined
  inherited: readonly Each[]
  /** Nothing lies above the place that people would know of. */
  isTop: boolean
  /** Goes on from what others have made of the items meanwhile, and answers that. */
  renew: () => readonly Each[]
  /** Is called with each change. */
  begin: () => void
  cancel: () => void
  onClose: () => void
}

/** The words with which the tasks of a place are marked: people add, rename, colour, arrange and delete them. */
export function VocabularyEditor<Each extends Item, Used>(props: VocabularyEditorProps<Each, Used>) {
  const { vocabulary, own, inherited, isTop, renew, begin, cancel, onClose } = props
  const { keyOf, labelOf, words } = vocabulary
  const t = useText()
  const [items, setItems] = useState(own ?? inherited)
  const [isOwn, setIsOwn] = useState(!!own)
  const [draft, setDraft] = useState<Each | null>(null)
  const [added, setAdded] = useState('')
  const [used, setUsed] = useState<Used | null>(null)
  const [error, setError] = useState('')
  const [isSaving, setIsSaving] = useState(false)
  const templates = useTemplates(items, vocabulary.templates, finishEditing)

  function change(items: readonly Each[], isOwn = true) {
    setItems(items)
    setIsOwn(isOwn)
    setError('')
    begin()
  }
  function changeDraft(draft: Each) {
    setDraft(draft)
    setError('')
    begin()
  }
  const replace = (next: Each) => change(items.map(item => (keyOf(item) === keyOf(next) ? next : item)))
  const withDraft = () =>
    draft?.name.trim() ? items.map(item => (keyOf(item) === keyOf(draft) ? vocabulary.edit(item, draft) : item)) : items
  const withAdded = (items: readonly Each[]) => (added.trim() ? [...items, vocabulary.create(added.trim())] : items)

  function add() {
    const next = withAdded(items)
    if (!vocabulary.validate(next)) {
      const isTaken = items.some(item => foldText(labelOf(item)) === foldText(added.trim()))
      return setError((isTaken && words.taken) || words.invalid)
    }
    change(next)
    setAdded('')
  }

  /** What was typed and not yet confirmed counts too. */
  function finishEditing() {
    const next = vocabulary.validate(withAdded(withDraft()))
    setError(next ? '' : words.invalid)
    if (!next) return null
    setItems(next)
    setDraft(null)
    setAdded('')
    return next
  }
  async function apply(replacements?: Record<string, string>) {
    const next = finishEditing()
    if (!next) return
    const { signatureOf } = vocabulary.templates
    const inherits = (!isOwn || isTop) && signatureOf(next) === signatureOf(inherited)
    if (!replacements) {
      if (vocabulary.confirm && !(await vocabulary.confirm(next))) return
      if (!inherits && !(await templates.settle(next))) return
    }
    setIsSaving(true)
    try {
      await vocabulary.save(inherits ? null : next, replacements)
      onClose()
    } catch (error) {
      const used = vocabulary.readUsed?.(error)
      if (refusalCode(error) === 'STALE') {
        const lookOf = (item: Each) => signatureOf([item])
        setItems(mergeItems(own ?? inherited, next, renew(), { keyOf, lookOf }))
        setUsed(null)
      }
      if (used) setUsed(used)
      else setError(localizeUiError(error))
    }
    setIsSaving(false)
  }

  return (
    <>
      {!isTop && (
        <SegmentedControl
          ariaLabel={words.which}
          className="mt-md"
          value={isOwn ? 'own' : 'inherit'}
          onValueChange={mode => change(mode === 'own' ? items : inherited, mode === 'own')}
          options={[
            { value: 'inherit', label: t('Inherited') },
            { value: 'own', label: t('Custom') },
          ]}
        />
      )}
      <TemplateBar
        templates={templates}
        label={words.templates}
        colorsOf={({ items }) => items.map(({ color }) => color)}
        onChoose={({ items }) => change(items)}
      />
      <DragDropContext
        onDragEnd={({ source, destination }) => {
          if (!destination) return
          const next = [...items]
          next.splice(destination.index, 0, ...next.splice(source.index, 1))
          change(next)
        }}
      >
        <SortableCards id="items" label={words.items}>
          {items.map((item, at) => {
            const isEdited = !!draft && keyOf(draft) === keyOf(item)
            return (
              <SortableCard
                key={keyOf(item)}
                id={keyOf(item)}
                index={at}
                label={t('{0}. Drag to reorder.', labelOf(item))}
                role={words.role}
                isEdited={isEdited}
              >
                {isEdited ? (
                  <VocabularyForm
                    words={words}
                    name={draft.name}
                    color={vocabulary.color(draft, words.color, color => changeDraft({ ...draft, color }))}
                    rename={name => changeDraft({ ...draft, name })}
                    save={() => {
                      change(withDraft())
                      setDraft(null)
                    }}
                    cancel={() => setDraft(null)}
                  >
                    {vocabulary.details?.(draft, changeDraft)}
                  </VocabularyForm>
                ) : (
                  <VocabularyCard
                    label={labelOf(item)}
                    color={vocabulary.color(item, t('Change {0} color', labelOf(item)), color =>
                      replace({ ...item, color }),
                    )}
                    edit={() => setDraft({ ...item, name: labelOf(item) })}
                    remove={
                      vocabulary.canRemove?.(item) === false
                        ? undefined
                        : () => change(items.filter(each => each !== item))
                    }
                  />
                )}
              </SortableCard>
            )
          })}
        </SortableCards>
      </DragDropContext>
      <form
        className="flex gap-sm"
        onSubmit={event => {
          event.preventDefault()
          if (added.trim()) add()
        }}
      >
        <Input
          aria-label={words.add}
          placeholder={words.addHint}
          maxLength={80}
          value={added}
          onChange={event => {
            setAdded(event.target.value)
            setError('')
            begin()
          }}
        />
        <Button variant="secondary" disabled={!added.trim()}>
          {t('Add')}
        </Button>
      </form>
      <ApplyChanges error={!used && error} isSaving={isSaving} apply={() => apply()} cancel={cancel} />
      {used &&
        vocabulary.replacement?.({
          used,
          items,
          error,
          isSaving,
          onCancel: () => {
            setUsed(null)
            setError('')
          },
          onReplace: replacements => void apply(replacements),
        })}
    </>
  )
}
