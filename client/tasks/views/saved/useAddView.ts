import { useSearchParams } from 'react-router'
import { entities } from '#client/core/data/entities.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { createView } from '#client/tasks/views/data.ts'
import { useText } from '#client/tasks/views/saved/copy.ts'
import type { SavedViewType } from '#client/tasks/views/SavedViewType.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

const notArchived = { field: 'is_archived', texts: ['true'], isNot: true }

/** Makes a view of a type and opens it. Without a space it lies in the first one of the workspace. */
export function useAddView() {
  const t = useText()
  const { language } = useLanguage()
  const [, setAddress] = useSearchParams()
  return async function addView({ type, title }: Pick<SavedViewType, 'type' | 'title'>, spaceId?: string) {
    const workspace_id = getActiveWorkspaceId()
    if (!workspace_id) return
    const name = pickLanguageText(language, ...title)
    try {
      const [first] = spaceId
        ? []
        : await entities.Space.filter({ workspace_id }, 'sidebar_order', 1, { where: [notArchived], fresh: true })
      const scope_id = spaceId ?? first?.id
      if (!scope_id) {
        toast({
          variant: 'destructive',
          title: t('Space required'),
          description: t('Create a space before adding a view.'),
        })
        return
      }
      const { view } = await createView({
        workspace_id,
        scope_type: 'SPACE',
        scope_id,
        type,
        name: t('New {0}', name),
        config_json: { filters: [], sort: [], columns: [] },
      })
      setAddress(now => {
        const next = new URLSearchParams(now)
        next.set('view_id', view.id)
        return next
      })
      toast({ title: t('View created'), description: t('New {0} view is ready.', name.toLocaleLowerCase(language)) })
    } catch (error) {
      toast({ variant: 'destructive', title: t('View creation failed'), description: localizeUiError(error) })
    }
  }
}
