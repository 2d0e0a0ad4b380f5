import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { organizationApi } from '#client/office/organizationApi.ts'
import type { NumberingSeries } from '#common/office/numbering.ts'
import type { OrganizationState } from '#common/office/units.ts'

/** What a workspace has set up, as the person may see it. */
export interface Organization extends OrganizationState {
  workspaceId: string
  series: NumberingSeries[]
  /** Reads it again, for who has changed it. */
  reload: () => void
}

async function read(workspace_id: string) {
  const [state, series] = await Promise.all([
    organizationApi.readOrganization({ workspace_id, __fresh: true }),
    organizationApi.listSeries({ workspace_id, __fresh: true }),
  ])
  return { ...state, series }
}

export const isAboutOrganization = ({ entity }: EntityChangeEvent) =>
  entity === 'Organization' || entity === 'NumberingSeries'

/** The organization and its numbering series, kept up to date for as long as the page is open. */
export function useOrganization(workspaceId: string) {
  const { answer, error, reload } = useAnswer(() => read(workspaceId), isAboutOrganization)
  const organization: Organization | undefined = answer && { ...answer, workspaceId, reload }
  return { organization, error, reload }
}
