import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { SavedViewType } from '#client/tasks/views/SavedViewType.ts'
import { SAVED_VIEW_TYPES } from '#common/tasks/views/savedViews.ts'

const files = import.meta.glob<SavedViewType>('../../../**/*.viewType.ts', { import: 'default', eager: true })

/** The types of saved views, in the order in which people choose among them. */
export const viewTypes = Object.values(files)
  .toSorted((one, other) => SAVED_VIEW_TYPES.indexOf(one.type) - SAVED_VIEW_TYPES.indexOf(other.type))
  .map(type => ({ ...type, Layout: lazyPage(type.load, type.type) }))

/** A view of a type that nobody knows stands as a list. */
export const viewTypeOf = ({ type }: { type: string }) => viewTypes.find(each => each.type === type) ?? viewTypes[0]!
