import { localizeUiError } from '#client/core/text/localizeUiError.ts'

/**
 * Does something for a dialog that stays open when it fails. What it says then begins with what has failed: "Folder was not
 * moved. The server cannot be reached."
 */
export async function failAs<Answer>(failed: string, work: () => Promise<Answer>) {
  try {
    return await work()
  } catch (error) {
    throw new Error(`${failed.replace(/\.$/, '')}. ${localizeUiError(error)}`, { cause: error })
  }
}
