import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { showNewSpace } from '#client/spaces/actions/showNewSpace.ts'
import { announcePlaces } from '#client/spaces/shared/announcePlaces.ts'
import { expandPlace } from '#client/spaces/shared/treePreferences.ts'
import type { Draft } from '#common/core/records.ts'
import * as functions from '#common/spaces/functions.ts'
import type { TemplateChoice } from '#common/templates/functions.ts'

const server = callable({ createSpaceWithInitialItems: functions.createSpaceWithInitialItems })
const create = asRequest('SPACE', server.createSpaceWithInitialItems, ({ space }) => ({ name: space.name }))

/** What people say of a new space. */
export interface SpaceDraft extends Draft<'Space'> {
  /** Its first folders and lists. A list that directly follows a folder lies in it. */
  initial_items?: functions.InitialItem[]
  /** What fills it instead. */
  template?: TemplateChoice
}

/** Creates a space with its first folders and lists, or nothing at all. Answers the space. */
export async function createSpaceWithInitialItems(
  { initial_items = [], template, ...space }: SpaceDraft,
  workspace: { id: string },
) {
  const answer = await create({
    workspace_id: workspace.id,
    space,
    initial_items,
    template,
  })
  announcePlaces(answer)
  expandPlace(answer.space.id, ...answer.folders.map(({ id }) => id))
  showNewSpace(answer.space.id)
  return answer.space
}
