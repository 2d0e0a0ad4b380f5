export const fileNameOf = (file: object) => String((file as { file_name?: unknown }).file_name ?? '')

/** What stands for a text where somebody has sent files alone. */
export const namesOfFiles = (files: readonly object[]) => files.map(fileNameOf).join(', ')
