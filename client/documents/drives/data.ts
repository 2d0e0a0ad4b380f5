import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/documents/drives/functions.ts'

export const {
  addDriveFile,
  browseDrive,
  connectDrive,
  disconnectDrive,
  finishDriveSignIn,
  importDriveFolder,
  readDriveProviders,
  reconnectDrive,
  removeStorageTarget,
  resumeDriveImport,
  setStorageTarget,
  startDriveSignIn,
} = callable(functions, {})
