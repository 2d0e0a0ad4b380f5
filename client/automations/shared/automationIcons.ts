import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaBadgeCheck } from '#client/ui/icons/RiridaBadgeCheck.ts'
import { RiridaBan } from '#client/ui/icons/RiridaBan.ts'
import { RiridaBellRing } from '#client/ui/icons/RiridaBellRing.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaRoute } from '#client/ui/icons/RiridaRoute.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'
import { RiridaUndo } from '#client/ui/icons/RiridaUndo.ts'
import { RiridaZap } from '#client/ui/icons/RiridaZap.ts'

const drawings: readonly (readonly [icon: RiridaIcon, keys: string])[] = [
  [
    RiridaPlainCalendar,
    `When dates rollcall task.overdue task.due_date_reached task.due_date_changed schedule.due task.start_date_changed
    task.start_date_reached task.date_offset wait_until_date rollcall.started rollcall.closed set_due_date
    set_due_date_today set_due_date_tomorrow_8 set_due_date_in_days set_start_date_today`,
  ],
  [
    RiridaTag,
    `If vault task.tag_changed task.archived task.unarchived vault.item_shared duplicate_task add_tag add_multiple_tags
    remove_tag remove_multiple_tags archive_task unarchive_task`,
  ],
  [RiridaZap, 'Whenever manual.requested webhook.received services send_webhook'],
  [RiridaPlay, 'Then clips task.updated chat.message_reacted clip.recording_started clip.recorded run_ai'],
  [
    RiridaPlus,
    `And create task.created create_task create_subtask create_multiple_subtasks create_linked_task create_github_issue
    create_jira_issue create_linear_issue AND`,
  ],
  [
    RiridaPlainTasks,
    `tasks checklists forms docs task.status_changed task.subtask_completed task.checklist_item_completed
    task.custom_field_changed task.type_changed apply_task_template task.checklist_completed form.requested
    form.submitted form.response_updated form.payment_updated doc.created set_status create_checklist
    create_checklist_item create_checklist_bundle create_doc_linked`,
  ],
  [
    RiridaPlainPeople,
    `assignment members task.assignee_changed task.assignee_added task.assignee_removed task.follower_added
    task.follower_removed member.joined_workspace member.invited member.removed member.role_changed assign_to_creator
    assign_to_me assign_to_email add_follower_email remove_follower_email clear_assignee add_multiple_followers`,
  ],
  [
    RiridaPlainChat,
    `comments chat task.comment_created task.comment_mentioned chat.message_sent chat.reply_added chat.thread_created
    add_comment send_chat_message send_slack`,
  ],
  [
    RiridaBellRing,
    'notify notify_assignee notify_followers notify_creator notify_people follow_task create_reminder send_email',
  ],
  [RiridaFlag, 'update task.priority_changed set_priority'],
  [RiridaRoute, 'move logic task.moved branch move_to_list move_to_space'],
  [RiridaClock, 'timing task.time_logged wait_minutes wait_hours wait_until_tomorrow_8'],
  [RiridaCheck, 'task.completed form.payment_received'],
  [RiridaUndo, 'task.reopened OR'],
  [RiridaBadgeCheck, 'form.approval_step_completed form.approved request_approval'],
  [RiridaBan, 'form.rejected'],
]

/** By connecting words, families, events and steps. What has none of its own takes that of its family. */
export const automationIcons: Readonly<Record<string, RiridaIcon | undefined>> = Object.fromEntries(
  drawings.flatMap(([icon, keys]) => keys.split(/\s+/).map(key => [key, icon])),
)
