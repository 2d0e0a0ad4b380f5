const capitalized = (key: string) => key[0]!.toUpperCase() + key.slice(1)

/** "folderOpen" is drawn by `RiridaFolderOpen`. */
export const productIconName = (key: string) => `Ririda${capitalized(key)}`

/** "folderOpen" inside a ring is "statusFolderOpen". */
export const statusIconKey = (key: string) => `status${capitalized(key)}`
