import { lazyPage } from '#client/core/navigation/lazyPage.ts'

export const LazyWorkspaceCreationPreview = lazyPage(
  () => import('#client/templates/WorkspaceCreationPreview.tsx'),
  'WorkspaceCreationPreview',
)
