import type { Level } from '#common/access/reach.ts'

export const CONTAINER_TYPES = ['FOLDER', 'LIST'] as const
export type ContainerType = (typeof CONTAINER_TYPES)[number]

export const CONTAINER_LEVELS = ['NONE', 'VIEW', 'COMMENT', 'EDIT', 'MANAGE'] as const satisfies ('NONE' | Level)[]
export type ContainerLevel = (typeof CONTAINER_LEVELS)[number]

/** A folder or a list of the shared space, as both sides arrange them. */
export interface InteractionContainer {
  id: string
  name: string
  type: ContainerType
  /** The folder around it, or nothing where it lies in the space itself. */
  parentId: string | null
  position: number
  createdAt: string
  archivedAt: string | null
  /** What the people of both sides hold there. Who is missing does not reach it. */
  access: { participantId: string; accessLevel: ContainerLevel }[]
}

type Container = Pick<InteractionContainer, 'id' | 'parentId' | 'position' | 'createdAt' | 'archivedAt'>

/** What lies together, in its order. What is archived has no place in it. */
export const siblingsIn = <C extends Container>(containers: readonly C[], parentId: string | null): C[] =>
  containers
    .filter(container => !container.archivedAt && (container.parentId || null) === (parentId || null))
    .toSorted(
      (one, other) =>
        (Number(one.position) || 0) - (Number(other.position) || 0) ||
        (one.createdAt < other.createdAt ? -1 : Number(one.createdAt > other.createdAt)),
    )

/** The new order of those that lie together, once one of them has gone a step up or down. Nothing where it can not. */
export function orderAfterStep(containers: readonly Container[], container: Container, step: -1 | 1) {
  const ids = siblingsIn(containers, container.parentId).map(({ id }) => id)
  const from = ids.indexOf(container.id)
  const to = from + step
  if (from < 0 || to < 0 || to >= ids.length) return
  ;[ids[from], ids[to]] = [ids[to]!, ids[from]!]
  return ids
}

export interface ArrangedContainer<C> {
  container: C
  /** How many others it lies in. */
  depth: number
}

/** All that is not archived, each followed by what lies in it. */
export const arrangeContainers = <C extends Container>(
  containers: readonly C[],
  parentId: string | null = null,
  depth = 0,
): ArrangedContainer<C>[] =>
  siblingsIn(containers, parentId).flatMap(container => [
    { container, depth },
    ...arrangeContainers(containers, container.id, depth + 1),
  ])
