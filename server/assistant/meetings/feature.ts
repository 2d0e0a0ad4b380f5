import { z } from 'zod'
import * as functions from '#common/assistant/meetings/functions.ts'
import { proposeFollowUp, readEvidence } from '#server/assistant/meetings/followUps.ts'
import { reportJob, serveReportJob } from '#server/assistant/meetings/reportJob.ts'
import { runMeetingAgent } from '#server/assistant/meetings/runMeetingAgent.ts'
import { suggestTurns } from '#server/assistant/meetings/suggestTurns.ts'
import {
  followCalls,
  scheduleSummary,
  sendReport,
  serveSummary,
  summarizeLater,
  summarizeNow,
} from '#server/assistant/meetings/summaries.ts'
import { forPreview } from '#server/assistant/shared/forPreview.ts'
import { openModels } from '#server/assistant/shared/models.ts'
import { listeners, ofListeners } from '#server/calls/shared/listeners.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email, id } from '#server/core/inputs.ts'
import { tryAgainLater } from '#server/core/jobs/tryAgainLater.ts'

export default feature(functions, f => {
  const models = openModels(f.settings)
  const preview = forPreview(f.settings)
  const onCall = preview(on('CallSession', 'callId', 'VIEW'))

  f.record('MeetingAgentRun', {
    fields: {
      call_id: id,
      status: z.enum(['RUNNING', 'READY', 'FAILED']),
      result: z.looseObject({}).nullish(),
      error_message: z.string().nullish(),
      member_emails: listeners,
    },
    parent: { CallSession: 'call_id' },
    ...ofListeners('MeetingAgentRun'),
    read: 'VIEW',
    write: 'SYSTEM',
    skipsTrash: true,
  })
  f.record('MeetingSummary', {
    home: 'account',
    fields: {
      call_id: id,
      user_workspace_id: z.string(),
      report: z.looseObject({ run: z.object({ id }), result: z.looseObject({ answer: z.string() }) }).nullish(),
      enabled: z.boolean(),
      send_after: z.boolean(),
      status: z.enum(['OFF', 'WAITING', 'WRITING', 'COMPLETED', 'FAILED', 'CANCELLED']),
    },
    parent: { CallSession: 'call_id' },
    write: 'SYSTEM',
    skipsTrash: true,
  })
  f.record('MeetingJobReport', {
    home: 'person',
    fields: { meeting_job_id: id, result: z.looseObject({}) },
    parent: 'MeetingJob',
    write: 'SYSTEM',
    skipsTrash: true,
  })
  f.follow('CallSession', followCalls, { ofPeople: true })
  f.job(summarizeLater, serveSummary(models), tryAgainLater(summarizeLater))
  f.job(reportJob, serveReportJob(models), tryAgainLater(reportJob))

  f.function('callRunMeetingAgent', { input: { callId: id }, access: onCall }, runMeetingAgent(models))
  f.function('callSuggestMeetingTurns', { input: { callId: id }, access: onCall }, suggestTurns(models))
  f.function(
    'meetingAction',
    { input: { callId: id, action: z.enum(['summary', 'actions']) }, access: onCall },
    summarizeNow(models),
  )
  f.function('sendMeetingReport', { input: { callId: id, reportId: id }, access: onCall }, sendReport)
  f.function(
    'scheduleMeetingSummary',
    { input: { callId: id, enabled: z.boolean(), sendAfter: z.boolean() }, access: onCall },
    scheduleSummary(models),
  )

  const onJob = { input: { jobId: id }, access: preview(on('MeetingJob', 'jobId', 'VIEW')) }
  f.function('meetingEvidence', onJob, readEvidence)
  const task = z.object({
    index: z.int().min(0),
    title: z.string().trim().min(1).max(500),
    dueDate: z.iso.date().nullable(),
    listId: id,
    assigneeEmails: z.array(email).max(50),
  })
  f.function(
    'proposeMeetingFollowUp',
    {
      ...onJob,
      input: {
        ...onJob.input,
        tasks: z.array(task).max(100),
        message: z.object({ text: z.string().trim().min(1).max(20_000), channelId: id }).optional(),
      },
    },
    proposeFollowUp,
  )
})
