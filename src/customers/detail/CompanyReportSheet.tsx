import {useState} from 'react';
import {ReportPreviewMobileSheet} from '@/reports/ReportPreviewMobileSheet';
import {ReportPreviewSidebar} from '@/reports/ReportPreviewSidebar';
import type {MobileNavigation} from '@/navigation/navigate';
import type {CompanyReportFile} from './ReportCards';

interface CompanyReportSheetProps {
  /** Null closes the sheet. */
  file: CompanyReportFile | null;
  onClose: () => void;
  mobileNavigation: MobileNavigation | null;
}

/** A report of one of the company's chats, over the page. */
export function CompanyReportSheet({file, onClose, mobileNavigation}: CompanyReportSheetProps) {
  // The report stays on the sheet while that slides away.
  const [shown, setShown] = useState(file);
  if (file && file !== shown) setShown(file);

  return (
    <ReportPreviewMobileSheet visible={file !== null} onClose={onClose}>
      {shown && (
        <ReportPreviewSidebar
          explicitReportKey={shown.key}
          onClose={onClose}
          hideResizeHandle
          mobileNavigation={mobileNavigation}
        />
      )}
    </ReportPreviewMobileSheet>
  );
}
