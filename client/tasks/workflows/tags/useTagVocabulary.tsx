import type { TagBase } from '#client/tasks/TagManager.tsx'
import { useText } from '#client/tasks/workflows/copy.ts'
import { newTag, removedTags, tagListSignature, validateTags } from '#client/tasks/workflows/tags/tagRows.ts'
import { updateTags } from '#client/tasks/workflows/tags/tags.ts'
import type { Vocabulary } from '#client/tasks/workflows/VocabularyEditor.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { ColorPicker } from '#client/ui/pickers/ColorPicker.tsx'
import { DEFAULT_TAG_COLOR, type TaskTag } from '#common/tasks/taskTags.ts'
import type { TagScope } from '#common/workflows/functions.ts'

/** How tags are edited. `base` is what the person has begun with. */
export function useTagVocabulary(scope: TagScope, { own, inherited }: TagBase): Vocabulary<TaskTag, never> {
  const t = useText()
  const { confirm } = useAppDialogs()
  return {
    keyOf: ({ id }) => id,
    labelOf: ({ name }) => name,
    create: newTag,
    validate: validateTags,
    edit: (_, draft) => draft,
    color: ({ color }, label, change) => (
      <ColorPicker
        color={color ?? DEFAULT_TAG_COLOR}
        label={label}
        colorLabel={t('Choose tag color')}
        customColorLabel={t('Custom tag color')}
        onChange={change}
      />
    ),
    templates: {
      kind: 'tags',
      isPersonal: scope.scope_type === 'personal',
      builtIn: [],
      signatureOf: tagListSignature,
      words: {
        save: t('Save tag template'),
        saved: () => t('Template saved. Other spaces and lists keep their current tags.'),
        remove: t('Delete template?'),
        removeNote: () => t('Already-applied tags will stay unchanged.'),
        applyEdited: () => ({
          title: t('Save template & apply?'),
          description: t('Save the edited template, then apply it here. Other applied scopes keep their tags.'),
        }),
        applyUnsaved: t('Apply these tags only to this scope.'),
      },
    },
    words: {
      which: t('Which tags'),
      templates: t('Tag templates'),
      items: t('Tags'),
      role: t('sortable tag'),
      add: t('New tag'),
      addHint: t('Add a tag…'),
      name: t('Tag name'),
      color: t('Tag color'),
      invalid: t('Use unique tag names of 1–64 characters.'),
      taken: t('A tag with this name already exists.'),
    },
    async confirm(next) {
      const removed = removedTags(own ?? inherited, next).map(({ name }) => name)
      if (!removed.length) return true
      return confirm({
        tone: 'danger',
        title: t('Apply tag changes?'),
        description: t('Removed tags ({0}) will be cleared from tasks inheriting this scope.', removed.join(t(', '))),
        confirmLabel: t('Apply changes'),
        cancelLabel: t('Go back'),
      })
    },
    save: tags => updateTags({ ...scope, tags, expected_tags: own }),
  }
}
