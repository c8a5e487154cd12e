import { id, list, map, number, of, record, text } from '@/kernel/record'

/** The texts of a banner picture in one language. */
export class ImageData extends record({
  button: text,
  context: text,
  imageType: text,
  language: text,
  title: text,
}) {}

export class ImageList extends record({
  img: text,
  /** A path on the site's display domain. */
  url: text,
  urlType: number,
  sort: number,
  createBy: text,
  createTime: text,
  updateBy: text,
  updateTime: text,
  /** Reported with a tap. */
  resourceId: id,
  data: list(of(ImageData)),
}) {}

export class TopBannerBean extends record({
  activityType: number,
  scene: number,
  type: number,
  resourceTemplate: number,
  /** 1: pictures of the home carousel. */
  resourceType: number,
  remark: text,
  resourceTitle: text,
  endTime: text,
  startTime: text,
  imageList: list(of(ImageList)),
  jumpPageType: text,
  promotion: number,
  specificInfo: map,
}) {}
