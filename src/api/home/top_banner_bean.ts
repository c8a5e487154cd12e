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
  /**
   * The path of the page that a tap on the picture opens. The page is on the operator's website, whose domain is
   * `showDomain` in the site's configuration.
   */
  url: text,
  urlType: number,
  sort: number,
  createBy: text,
  createTime: text,
  updateBy: text,
  updateTime: text,
  /** Sent with the analytics event when the player taps the picture. */
  resourceId: id,
  data: list(of(ImageData)),
}) {}

export class TopBannerBean extends record({
  activityType: number,
  scene: number,
  type: number,
  resourceTemplate: number,
  /** 1: the pictures are shown in the home page's carousel. */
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
