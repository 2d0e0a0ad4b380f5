/** What stands for a text where somebody has sent files alone. */
export const namesOfFiles = (files: readonly object[]) =>
  files.map(file => String(Object(file).file_name ?? '')).join(', ')
