import { inject, Pipe, PipeTransform } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import type { OptionNode } from '../form/option-nodes';

/** Returns the picture URL of an option: its own URL, or a file in the image folder of the menu. */
@Pipe({ name: 'modifierImage' })
export class ModifierImagePipe implements PipeTransform {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly isMobile = inject(UtilitiesService).isMobilePlatform();

  transform(option: OptionNode): string | undefined {
    const address = option.findMetadataValue('modifier-image');
    if (address) {
      const { s3Bucket, s3CDNUrl } = this.environment;
      return s3Bucket && s3CDNUrl ? address.replace(s3Bucket, s3CDNUrl) : address;
    }
    const { mobileimagefilename, imagefilename } = option.record;
    const filename = this.isMobile ? mobileimagefilename : imagefilename;
    const { selectedMenu } = this.store.getValue().appState;
    return filename && selectedMenu ? selectedMenu.imagepath + filename : undefined;
  }
}
