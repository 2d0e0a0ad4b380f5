/*
 * Hands the edited rows to the general `useTemplates` hook, together with what is particular to
 * priorities: the built-in templates in the reader's language, the signature by which lists are
 * compared, and the texts. What that hook returns is passed on as it is.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { useTemplates } from '#client/tasks/workflows/templates/useTemplates.ts'
import { getBuiltInTaskPriorityTemplates, priorityFlagsSignature, type TaskPriority } from '#common/tasks/priorities.ts'

/** The templates of priorities. `scope` is the name of what the person is editing. */
export function usePriorityTemplates(rows: readonly TaskPriority[], scope: string) {
  const t = useText()
  const { language } = useLanguage()
  // A built-in template holds its rows under `priorities`, so they are moved to `items` here.
  return useTemplates(rows, {
    kind: 'priorities',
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
      // This question names the template, whereas `applyUnsaved` names the place being edited.
      applyEdited: ({ name }) => ({
        title: t('Save and apply changes to “{0}”?', name),
        description: t(
          'Save the edited template, then apply it here. Other lists and spaces keep their current priorities.',
        ),
      }),
      applyUnsaved: t('Apply these priorities only to {0}?', scope),
    },
  })
}
