import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { normalizeStatusRows, statusListSignature, type StatusRow } from '#client/tasks/workflows/statusRows.ts'
import { type TemplateOptions, useTemplates } from '#client/tasks/workflows/templates/useTemplates.ts'
import { BUILTIN_STATUS_TEMPLATES, localizedStatusTemplateName } from '#common/tasks/statusTemplates.ts'

/** The templates of statuses. `scope` is the name of what the person is editing. */
export function useStatusTemplates(
  rows: readonly StatusRow[],
  scope: string,
  isPersonal: boolean,
  finishEditing: () => readonly StatusRow[],
) {
  const t = useText()
  const { language } = useLanguage()
  const options: TemplateOptions<StatusRow> = {
    kind: 'statuses',
    isPersonal,
    builtIn: BUILTIN_STATUS_TEMPLATES.map(template => ({
      id: template.id,
      name: localizedStatusTemplateName(template, language),
      items: normalizeStatusRows(template.statuses),
      isBuiltIn: true,
    })),
    signatureOf: statusListSignature,
    words: {
      save: t('Save status template'),
      saveNote: t('Give this reusable workflow a name. It will be available to every space in this workspace.'),
      rename: {
        title: t('Rename status template'),
        description: t('Change the reusable template name without changing already-applied spaces.'),
      },
      saved: (name, workspace) => t('“{0}” was saved to {1}.', name, workspace),
      updated: name => t('“{0}” was updated in this workspace.', name),
      removed: name => t('“{0}” was deleted from this workspace.', name),
      remove: t('Delete status template?'),
      removeNote: name => t('Delete “{0}”? Spaces that already use it will keep their copied statuses.', name),
      applyEdited: ({ name, isBuiltIn }) => ({
        title: t('Save and apply changes to “{0}”?', name),
        description: isBuiltIn
          ? t(
              'Save the modified “{0}” workflow as a reusable workspace template, then apply it to “{1}”. Other Lists and Spaces will keep their current statuses.',
              name,
              scope,
            )
          : t(
              'Update the reusable workspace template, then apply the edited workflow to “{0}”. Other Lists and Spaces will keep their current copied statuses.',
              scope,
            ),
      }),
      applyUnsaved: t('You haven’t saved this status workflow as a reusable template. Apply it only to {0}?', scope),
    },
  }
  return useTemplates(rows, options, finishEditing)
}
