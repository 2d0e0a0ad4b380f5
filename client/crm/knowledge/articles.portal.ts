/*
 * Registers the portal's articles section, whose list and single article are imported on demand.
 */
import type { PortalSection } from '#client/crm/portal/shared/PortalSection.ts'

export default {
  key: 'articles',
  order: 60,
  load: () => import('#client/crm/knowledge/PortalArticles.tsx'),
  loadOne: () => import('#client/crm/knowledge/PortalArticle.tsx'),
} satisfies PortalSection
