/*
 * Gathers what a `Vocabulary` needs to edit priorities: how rows are keyed, labelled, created,
 * checked, drawn and saved. Saving goes through `savePriorities` with the records in `base`. If
 * the server refuses because tasks still use a removed priority, `readPrioritiesInUse` takes the
 * affected ones from the error, `PriorityReplacement` asks what to use instead, and `save` accepts
 * the answers as its second argument.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { PriorityLevel } from '#client/tasks/workflows/priorities/PriorityLevel.tsx'
import { PriorityReplacement } from '#client/tasks/workflows/priorities/PriorityReplacement.tsx'
import { newPriority, validatePriorityRows } from '#client/tasks/workflows/priorities/priorityRows.ts'
import {
  findOwn,
  inheritedPriorities,
  type PriorityScope,
  readPrioritiesInUse,
  savePriorities,
} from '#client/tasks/workflows/priorities/savePriorities.ts'
import type { Vocabulary } from '#client/tasks/workflows/VocabularyEditor.tsx'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { ColorPicker } from '#client/ui/pickers/ColorPicker.tsx'
import type { RecordOf } from '#common/core/records.ts'
import {
  describeTaskPriority,
  getBuiltInTaskPriorityTemplates,
  isBuiltInPriority,
  priorityFlagsSignature,
  type TaskPriority,
} from '#common/tasks/priorities.ts'
import type { PriorityInUse } from '#common/workflows/functions.ts'

/** How priorities are edited. `base` is what the person has begun with, and `name` what the place is called. */
export function usePriorityVocabulary(
  scope: PriorityScope,
  name: string,
  base: RecordOf<'PriorityWorkflow'>[],
): Vocabulary<TaskPriority, PriorityInUse['affected_priorities']> {
  const t = useText()
  const { language } = useLanguage()
  // The list passed along holds just this priority, so the label comes from the row at hand and
  // not from a saved state. `edit` compares the typed name with it: a built-in one that reads
  // “Urgent” and is left so keeps its stored `name`, while “Critical” would replace it.
  const labelOf = (priority: TaskPriority) => describeTaskPriority(priority.value, language, [priority]).label
  return {
    // Rows are told apart by the stored value, so a renamed priority is still the same row.
    keyOf: ({ value }) => value,
    labelOf,
    create: newPriority,
    // Gives the rows with trimmed names, or null if there are more than 40, if a name exceeds 80
    // characters, if an added one has no name, or if two labels are equal apart from capitals in
    // this language.
    validate: rows => validatePriorityRows(rows, language),
    // A built-in one that got no other name keeps its name in all languages.
    edit: (priority, draft) => ({
      ...draft,
      name: draft.name.trim() === labelOf(priority) ? priority.name : draft.name,
    }),
    color: ({ color }, label, change) => (
      <ColorPicker
        color={color}
        label={label}
        colorLabel={t('Choose priority color')}
        customColorLabel={t('Custom priority color')}
        onChange={change}
      >
        <RiridaFlag size={16} color={color} />
      </ColorPicker>
    ),
    // Built-in priorities stay in the list, and `details` offers them no level either, as the
    // levels to choose from are the built-in priorities themselves.
    canRemove: ({ value }) => !isBuiltInPriority(value),
    details: (draft, change) =>
      !isBuiltInPriority(draft.value) && (
        <PriorityLevel value={draft.level} onChange={level => change({ ...draft, level })} />
      ),
    templates: {
      kind: 'priorities',
      isPersonal: scope.type === 'personal',
      builtIn: getBuiltInTaskPriorityTemplates(language).map(({ id, name, priorities }) => ({
        id,
        name,
        items: priorities,
        isBuiltIn: true,
      })),
      signatureOf: priorityFlagsSignature,
      words: {
        save: t('Save priority template'),
        saved: () => t('Template saved.'),
        remove: t('Delete priority template?'),
        removeNote: () => t('Applied priority flags keep their settings.'),
        applyEdited: ({ name }) => ({
          title: t('Save and apply changes to “{0}”?', name),
          description: t(
            'Save the edited template, then apply it here. Other lists and spaces keep their current priorities.',
          ),
        }),
        applyUnsaved: t('Apply these priorities only to {0}?', name),
      },
    },
    words: {
      which: t('Which priorities'),
      templates: t('Priority templates'),
      items: t('Priorities'),
      role: t('sortable priority'),
      add: t('New priority'),
      addHint: t('Add a priority…'),
      name: t('Priority name'),
      color: t('Priority color'),
      invalid: t('Enter a unique name for each priority.'),
      save: t('Save priority edit'),
      cancel: t('Cancel priority edit'),
    },
    // `base` must be what the person began with, because the revision of the place's own record in
    // it is sent as the expected version, or null if it has none. Null `rows` switch the place to
    // inheriting.
    save: (rows, replacements) => savePriorities(scope, rows, { base, replacements }),
    readUsed: readPrioritiesInUse,
    // The editor's `items` become the choices. A place without a record of its own was showing
    // inherited priorities, so the old names then come from those.
    replacement: ({ items, ...question }) => (
      <PriorityReplacement
        before={findOwn(base, scope)?.priorities ?? inheritedPriorities(base, scope)}
        rows={items}
        {...question}
      />
    ),
  }
}
