import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'

/** Names, words and search of all icons. Undefined until they have been loaded. */
export const useIconCatalogue = createLateModule(() => import('#client/ui/icons/registry/iconCatalogue.ts'))
