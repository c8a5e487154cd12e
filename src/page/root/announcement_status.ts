import { type AnnouncementBean, AnnouncementStatus } from '@/api/root/announcement_repository'

/** The state of a maintenance at the time `now`, which is in seconds. Missing times count as 0. */
export function announcementStatusAt(now: number, { noticeTime, beginTime, endTime }: AnnouncementBean) {
  if (noticeTime === null && beginTime === null && endTime === null) return AnnouncementStatus.none
  if ((endTime ?? 0) < now) return AnnouncementStatus.ended
  if ((beginTime ?? 0) < now) return AnnouncementStatus.started
  return (noticeTime ?? 0) < now ? AnnouncementStatus.noticed : AnnouncementStatus.none
}
