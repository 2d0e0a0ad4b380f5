import { RiridaFile } from '#client/ui/icons/RiridaFile.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { RiridaOrderedList } from '#client/ui/icons/RiridaOrderedList.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaPlainDocs } from '#client/ui/icons/RiridaPlainDocs.ts'
import { RiridaPlainMeet } from '#client/ui/icons/RiridaPlainMeet.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaRemote } from '#client/ui/icons/RiridaRemote.ts'

/** What people call each sort of work, and its icon. */
export const linkedKinds = {
  Task: ['Task', RiridaPlainTasks],
  Meeting: ['Meeting', RiridaPlainMeet],
  Doc: ['Document', RiridaPlainDocs],
  Form: ['Form', RiridaOrderedList],
  ScreenClip: ['Clip', RiridaPlay],
  ChatChannel: ['Conversation', RiridaPlainChat],
  RemoteSession: ['Remote session', RiridaRemote],
  DocumentEntry: ['File', RiridaFile],
  FormResponse: ['Form response', RiridaForms],
} as const
