import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/documents/sharing/functions.ts'

export const { listLibraryLinks, makeLibraryLink, openSharedFile, readSharedFolder, revokeLibraryLink } =
  callable(functions)
