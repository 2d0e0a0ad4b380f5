export function fileNameOf(file: object) {
  const { file_name } = file as { file_name?: unknown }
  return typeof file_name === 'string' ? file_name : ''
}

/** What stands for a text where somebody has sent files alone. */
export const namesOfFiles = (files: readonly object[]) => files.map(fileNameOf).join(', ')
