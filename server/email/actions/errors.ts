import { refusal } from '#server/core/errors.ts'

export const folderExists = refusal(409, 'EMAIL_FOLDER_EXISTS', 'There is a folder named “{0}” already.')
export const folderNameRefused = refusal(400, 'EMAIL_FOLDER_NAME', 'The name of a folder can not have “{0}” in it.')
export const folderFixed = refusal(409, 'EMAIL_FOLDER_FIXED', 'The mail server needs this folder under its name.')
