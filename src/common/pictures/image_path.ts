/**
 * Builds asset keys without a leading slash: `getImage('a.png')` gives `assets/images/home/a.png`.
 */
export class ImagePath {
  static getImage = (name: string, { path = 'images/home' } = {}) => `assets/${path}/${name}`
}
