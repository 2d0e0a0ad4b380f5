import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { numberedKind } from '#common/office/numberedKinds.ts'

/** Where something opens that has an official number. */
export function recordAddress(entity: string, id: string) {
  const kind = numberedKind(entity)
  return kind ? createPageUrl(kind.page, { ...kind.place, [kind.parameter]: id }) : createPageUrl('Home')
}
